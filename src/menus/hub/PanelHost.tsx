import { CatchBoundary } from "@tanstack/react-router";
import { type ComponentType, type ReactNode, useEffect, useState } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import { reloadIfOnline } from "../../shell/kit/ErrorPage";
import { stripLeadingEmoji } from "../../shell/kit/Icon";
import { Modal } from "../../shell/kit/Modal";
import { PanelNotice } from "../PanelNotice";
import { PANELS } from "./panels";
import type { MenuPanelId, PanelProps } from "./panelTypes";

type Load<Props> = () => Promise<ComponentType<Props>>;

/** Components by the function that fetched them: what has arrived opens at once the next time. */
const arrived = new Map<unknown, unknown>();

/** The component, once its code is here; null while it is on its way. `load` stays the same. */
function useFetched<Props>(load: Load<Props>): ComponentType<Props> | "failed" | null {
  const [fetched, setFetched] = useState(
    () => (arrived.get(load) ?? null) as ComponentType<Props> | "failed" | null,
  );
  useEffect(() => {
    load().then(
      (component) => {
        arrived.set(load, component);
        setFetched(() => component);
      },
      (error) => {
        console.warn("[menu] the code of a panel did not arrive", error);
        setFetched("failed");
      },
    );
  }, [load]);
  return fetched;
}

function Failure(): ReactNode {
  const { t } = useI18n();
  return (
    <>
      <PanelNotice icon="info" state="failed">
        {t("error.loadTitle")}
      </PanelNotice>
      <Button kind="go" onClick={reloadIfOnline}>
        {t("error.tryAgain")}
      </Button>
    </>
  );
}

function PanelContent({ id, ...props }: PanelProps & { id: MenuPanelId }): ReactNode {
  const { t } = useI18n();
  const Panel = useFetched(PANELS[id].load);
  if (Panel === "failed") return <Failure />;
  if (Panel) return <Panel {...props} />;
  return (
    <PanelNotice icon={PANELS[id].icon} state="loading">
      {t("common.loading")}
    </PanelNotice>
  );
}

/** The frame that all panels share. Whatever fails inside stays inside. */
export function PanelHost(props: PanelProps & { id: MenuPanelId }): ReactNode {
  const { t } = useI18n();
  const { title, icon } = PANELS[props.id];
  return (
    <Modal
      layer="panel"
      size="wide"
      closeOutside={false}
      icon={icon}
      title={"fixed" in title ? title.fixed : stripLeadingEmoji(t(title.key))}
      contentKey={props.id}
      onClose={props.close}
    >
      <CatchBoundary getResetKey={() => props.id} errorComponent={Failure}>
        <PanelContent {...props} />
      </CatchBoundary>
    </Modal>
  );
}

interface FetchedDialogProps<Props> {
  load: Load<Props>;
  /** Heads the notice when the code does not arrive. */
  title: string;
  props: Props;
}

/** A dialog with a frame of its own, whose code arrives when it is first opened. */
export function FetchedDialog<Props extends { onClose(): void }>({
  load,
  title,
  props,
}: FetchedDialogProps<Props>): ReactNode {
  const Dialog = useFetched(load);
  if (Dialog !== "failed") return Dialog && <Dialog {...props} />;
  return (
    <Modal title={title} onClose={props.onClose}>
      <Failure />
    </Modal>
  );
}
