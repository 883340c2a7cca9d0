import { useMatches } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { Page } from "../kit/Page";

/** Stands at the address of a page that is still to come: its title and the way back. */
function PlaceholderPage(): ReactNode {
  const title = useMatches({
    select: (matches) => matches.flatMap(({ meta }) => meta ?? []).findLast((entry) => entry?.title)?.title,
  });
  return <Page title={title ?? "Quillmoor"}>{null}</Page>;
}

export { PlaceholderPage as component };
