import { type ComponentType, startTransition, useEffect, useState } from "react";

export type LoadComponent<Props> = () => Promise<ComponentType<Props>>;

/** Components by the function that fetched them: what has arrived shows at once the next time. */
const arrived = new Map<unknown, unknown>();

/**
 * The component, once its code is here; null while it is on its way. `load` stays the same. Unlike `lazy`, which
 * keeps a failure for ever, it asks again whenever the caller is mounted anew.
 */
export function useFetched<Props>(load: LoadComponent<Props>): ComponentType<Props> | "failed" | null {
  const [fetched, setFetched] = useState(
    () => (arrived.get(load) ?? null) as ComponentType<Props> | "failed" | null,
  );
  useEffect(() => {
    load().then(
      (component) => {
        arrived.set(load, component);
        startTransition(() => setFetched(() => component));
      },
      (error) => {
        console.warn("[kit] the code of a component did not arrive", error);
        setFetched("failed");
      },
    );
  }, [load]);
  return fetched;
}
