import type { ReactNode } from "react";
import { Button } from "../../../shell/kit/Button";
import { Chip } from "../../../shell/kit/Card";

interface RoomListHeaderProps {
  title: string;
  count: number;
  refreshLabel: string;
  onRefresh(): void;
}

/** Over a list of open rooms: how many there are, and the button that reads them again. */
export function RoomListHeader({ title, count, refreshLabel, onRefresh }: RoomListHeaderProps): ReactNode {
  return (
    <header>
      <h2>{title}</h2>
      {count > 0 && <Chip tone="gold">{count}</Chip>}
      <Button size="small" aria-label={refreshLabel} title={refreshLabel} onClick={onRefresh}>
        ↻
      </Button>
    </header>
  );
}
