import { CatchBoundary } from "@tanstack/react-router";
import { type ReactNode, useDeferredValue } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { stripLeadingEmoji } from "../../shell/icons/Icon";
import { Button } from "../../shell/kit/Button";
import { reloadIfOnline } from "../../shell/kit/ErrorPage";
import { Modal } from "../../shell/kit/Modal";
import { type LoadComponent, useFetched } from "../../shell/kit/useFetched";
import { PanelNotice } from "../PanelNotice";
import { PANELS } from "./panels";
import type { MenuPanelId, PanelProps } from "./panelTypes";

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

function Waiting({ id }: { id: MenuPanelId }): ReactNode {
  const { t } = useI18n();
  return (
    <PanelNotice icon={PANELS[id].icon} state="loading">
      {t("common.loading")}
    </PanelNotice>
  );
}

function PanelContent({ id, ...props }: PanelProps & { id: MenuPanelId }): ReactNode {
  const Panel = useFetched(PANELS[id].load);
  if (Panel === "failed") return <Failure />;
  return Panel ? <Panel {...props} /> : <Waiting id={id} />;
}

/** The frame that all panels share. Whatever fails inside stays inside. */
export function PanelHost(props: PanelProps & { id: MenuPanelId }): ReactNode {
  const { t } = useI18n();
  const { title, icon } = PANELS[props.id];
  // The press builds the frame alone; fetching or building the panel is a task of its own.
  const framed = useDeferredValue(true, false);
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
        {framed ? <PanelContent {...props} /> : <Waiting id={props.id} />}
      </CatchBoundary>
    </Modal>
  );
}

interface FetchedDialogProps<Props> {
  load: LoadComponent<Props>;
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
