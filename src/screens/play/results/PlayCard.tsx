/*
 * Picks the screen that fits a finished match by the card's `kind`, which also narrows the card to
 * the type that screen accepts. The actions are passed through unchanged.
 */
import type { ReactNode } from "react";
import type { CardActions, ResultCard } from "../state";
import { LevelCompleteScreen } from "./LevelCompleteScreen";
import { MapRunResultScreen } from "./MapRunResultScreen";
import { PlayResults } from "./PlayResults";

interface PlayCardProps {
  card: ResultCard;
  actions: CardActions;
}

/** The card at the end of a match. */
export function PlayCard({ card, actions }: PlayCardProps): ReactNode {
  switch (card.kind) {
    case "run":
      return <PlayResults card={card} actions={actions} />;
    case "level":
      return <LevelCompleteScreen card={card} actions={actions} />;
    case "map":
      return <MapRunResultScreen card={card} actions={actions} />;
  }
}
