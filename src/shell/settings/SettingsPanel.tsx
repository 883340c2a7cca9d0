import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";

/** Every setting of the device, in tabs. Its host gives it a title and a way to close it. */
export function SettingsPanel({ signedIn }: { signedIn: boolean }): ReactNode {
  const { t } = useI18n();
  return <p>☁️ {t(signedIn ? "settings.savedToAccount" : "settings.savedOnDevice")}</p>;
}
