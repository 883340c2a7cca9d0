/*
 * Sets the tutorial book in a page of its own with a beach backdrop, and leaves for the root route
 * when the reader finishes the book.
 */
import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { BeachBackdrop } from "../../shell/beach/BeachBackdrop";
import { stripLeadingEmoji } from "../../shell/icons/Icon";
import { Page } from "../../shell/kit/Page";
import { TutorialBook } from "./TutorialBook";

function TutorialRoutePage(): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  return (
    <Page
      title={stripLeadingEmoji(t("menu.tutorial"))}
      backIcon="close"
      backLabel={t("common.close")}
      backdrop={<BeachBackdrop />}
    >
      <TutorialBook onClose={() => navigate({ to: "/" })} />
    </Page>
  );
}

/**
 * Importers see this only under the name `component`, whatever the function is called here.
 */
export { TutorialRoutePage as component };
