import { useMatches, useNavigate } from "@tanstack/react-router";
import { type ReactNode, useState } from "react";
import { saveLook } from "../../data/look";
import { loadSave } from "../../data/save";
import { useI18n } from "../../i18n/I18nProvider";
import { BeachBackdrop } from "../kit/BeachBackdrop";
import { Button } from "../kit/Button";
import { Card } from "../kit/Card";
import { Page } from "../kit/Page";
import { CharacterPreview } from "../portraits/CharacterPreview";
import styles from "./PlaceholderPage.module.css";

/** Stands at the address of a page that is still to come, and leads to what can be played today. */
function PlaceholderPage(): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  // The initializer reads the save once, at mounting; a look changed later shows after the next
  // mount.
  const [look] = useState(() => saveLook(loadSave()));
  // Matches run from the root route to the innermost one, so `findLast` picks the most specific
  // title.
  const title = useMatches({
    select: (matches) => matches.flatMap(({ meta }) => meta ?? []).findLast((entry) => entry?.title)?.title,
  });
  // Only the name: what follows is for search engines.
  const name = title?.split(/ [—|] /)[0] ?? "Quillmoor";
  // A title such as "Shop — Quillmoor" has become "Shop" here.
  return (
    <Page title={name} backdrop={<BeachBackdrop />} className={styles.body}>
      <Card className={styles.card}>
        <CharacterPreview {...look} size={170} scale={2.2} pose="victory" />
        <h2>Coming soon!</h2>
        <Button kind="go" size="large" wide icon="play" onClick={() => navigate({ to: "/play" })}>
          {t("common.play")}
        </Button>
        <Button wide icon="map" onClick={() => navigate({ to: "/campaign" })}>
          {t("common.campaign")}
        </Button>
      </Card>
    </Page>
  );
}

export { PlaceholderPage as component };
