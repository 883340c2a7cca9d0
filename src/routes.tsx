/*
 * Builds the app's route tree and router, and ties the first page load to the mounting of the root
 * layout. An address matches a route, whose `validateSearch` or `beforeLoad` runs first; its
 * `head` then gives the page texts, and its component is fetched through `page`. On a new device
 * `page` holds the import back until `RootLayout` has mounted and resolved `layoutStands`.
 * `loadFirstPage` makes that possible by letting the pending state show without delay. One
 * `QueryClient` travels in the router context and reaches the components through the provider in
 * the layout.
 */
import { QueryClient, QueryClientProvider } from "@tanstack/react-query";
import {
  createRootRouteWithContext,
  createRoute,
  createRouter,
  HeadContent,
  lazyRouteComponent,
  Outlet,
  type RouteComponent,
  redirect,
} from "@tanstack/react-router";
import { type ComponentType, lazy, type ReactNode, useEffect } from "react";
import { importAgain } from "./core/importAgain";
import { I18nProvider } from "./i18n/I18nProvider";
import { translateIn } from "./i18n/translate";
import { BackNavHost } from "./shell/back/BackNavHost";
import { getAgeGate } from "./shell/family/ageGate";
import { ParentalGateHost } from "./shell/family/ParentalGateHost";
import { AppGate } from "./shell/gate/AppGate";
import { LoadErrorPage, NotFoundPage, PageFetchError } from "./shell/kit/ErrorPage";
import { LanguageNotice } from "./shell/kit/LanguageNotice";
import { LoadingScreen } from "./shell/kit/LoadingScreen";
import { authSearch, ioWorldSearch, playSearch, roomSearch } from "./shell/routeSearch";

/**
 * The keys are closed lists, so a misspelt name such as "og:titel" fails to compile instead of
 * ending up as a useless tag. A new kind of tag has to be added here first.
 */
type HeadEntry =
  | { title: string }
  | { name: "description" | "author" | "robots" | "twitter:card"; content: string }
  | { property: "og:title" | "og:description" | "og:type"; content: string };

/**
 * Just `title` is required. What a route leaves out falls back to the entry of the root route,
 * because the router merges the heads of the matched routes and the deepest one wins for the same
 * name or property.
 */
interface HeadTexts {
  title: string;
  description?: string;
  /** For whoever shares the address. */
  ogTitle?: string;
  ogDescription?: string;
  /** Size of the picture card; the page is then marked as a website too. */
  card?: "summary" | "summary_large_image";
}

/**
 * Turns the texts into meta entries and skips what is missing; an empty string counts as missing
 * too. A title and a description alone, as for Classic IO, give two entries; all five fields give
 * six, since `card` adds two.
 */
function head({ title, description, ogTitle, ogDescription, card }: HeadTexts): { meta: HeadEntry[] } {
  const meta: HeadEntry[] = [{ title }];
  if (description) meta.push({ name: "description", content: description });
  if (ogTitle) meta.push({ property: "og:title", content: ogTitle });
  if (ogDescription) meta.push({ property: "og:description", content: ogDescription });
  if (card) meta.push({ property: "og:type", content: "website" }, { name: "twitter:card", content: card });
  return { meta };
}

/**
 * Declared outside the promise so that `RootLayout` can call it. The promise runs its callback at
 * once, so the variable is set before a component can render.
 */
let announceLayout: () => void;
/** Resolves once the root layout is mounted, and on a new device the age question in it. */
const layoutStands = new Promise<void>((resolve) => {
  // Resolving a second time does nothing, so a layout that mounts again does no harm.
  announceLayout = resolve;
});

/**
 * A page whose module is fetched when its route is first entered. On a new device the fetch waits until the age
 * question is up, which a slow connection would delay otherwise. The router answers a failed import by loading the
 * whole app again, which offline ends on the browser's own error page. It shows other errors, hence `PageFetchError`.
 */
function page(load: () => Promise<{ component: ComponentType }>): RouteComponent {
  // The return type `never` keeps the type of the loaded module intact after `catch`. The original
  // error stays reachable as `cause`.
  const rethrow = (cause: unknown): never => {
    throw new PageFetchError("The page could not be fetched", { cause });
  };
  // Runs when the router asks for the component, not when the route is defined, so the age status
  // is read at that moment.
  const loadInTurn = async () => {
    // Ends only through the effect in `RootLayout`. The layout must therefore be able to appear
    // while its page is still pending, or both would wait for each other.
    if (getAgeGate().status === "unknown") await layoutStands;
    // The error is wrapped after `importAgain` has given up, so its own attempts still see the
    // original error.
    return importAgain(load).catch(rethrow);
  };
  // Names the export to take from the module, so a page module has to export its component as
  // `component`.
  return lazyRouteComponent(loadInTurn, "component");
}

/** Where it can't be fetched, the invite waits on the device for the next start. */
const ReferralClaimer = lazy(() =>
  import("./menus/player/ReferralClaimer").then(
    (module) => ({ default: module.ReferralClaimer }),
    () => ({ default: () => null }),
  ),
);

/**
 * Worked out once when the module loads, and in English whatever language the player has chosen.
 */
const HOME_TITLE = `Quillmoor — ${translateIn("en", "menu.tagline")}`;

/**
 * The empty first call fixes the context type while the second infers the options. `createRouter`
 * must then supply a `queryClient`, or the code doesn't compile.
 */
const RootRoute = createRootRouteWithContext<{ queryClient: QueryClient }>()({
  // These are the defaults for routes with few texts or none: a boss rush run has no head of its
  // own and shows exactly these.
  head: () => ({
    meta: [
      { title: HOME_TITLE },
      {
        name: "description",
        content:
          "Quillmoor is a cheerful territory-capture game. Paint your trail, close the loop and claim Summer Paradise.",
      },
      { name: "author", content: "Quillmoor" },
      { property: "og:title", content: HOME_TITLE },
      {
        property: "og:description",
        content: "Paint your trail, close the loop and claim the sunny island.",
      },
      { property: "og:type", content: "website" },
      { name: "twitter:card", content: "summary_large_image" },
    ] satisfies HeadEntry[],
  }),
  component: RootLayout,
  notFoundComponent: NotFoundPage,
  errorComponent: LoadErrorPage,
});

/**
 * Takes the client from the router context rather than creating one, so rendering again can't swap
 * the query cache.
 */
function RootLayout(): ReactNode {
  const { queryClient } = RootRoute.useRouteContext();
  // React runs effects after the tree has been put on the page, those of children before those of
  // parents. The gate below thus stands already when the waiting page fetches are let go.
  useEffect(() => announceLayout(), []);
  return (
    <QueryClientProvider client={queryClient}>
      <HeadContent />
      <I18nProvider>
        <AppGate ReferralClaimer={ReferralClaimer} />
        <ParentalGateHost />
        <BackNavHost />
        <LanguageNotice />
      </I18nProvider>
    </QueryClientProvider>
  );
}

/**
 * A function, as the router asks for the parent only when it builds the tree. Shared by the routes
 * directly below the root.
 */
const getParentRoute = () => RootRoute;

const IndexRoute = createRoute({
  getParentRoute,
  path: "/",
  // Repeats the root's title but replaces the description texts, which win because this route lies
  // deeper.
  head: () =>
    head({
      title: HOME_TITLE,
      description:
        "Play Quillmoor: leave a colorful trail, close the loop and capture Summer Paradise. Grab glowing Rush Boxes for random power-ups.",
      ogTitle: HOME_TITLE,
      ogDescription:
        "A cheerful territory-capture game on a sunny cartoon island. Rush Boxes, power-ups and cosmetics.",
      card: "summary_large_image",
    }),
  component: page(() => import("./menus/hub/MainMenu")),
  // The loading screen holds nobody back from PLAY.
  pendingMinMs: 0,
});

const AdminRoute = createRoute({
  getParentRoute,
  path: "/admin",
  head: () => {
    // `HeadTexts` has no field for robots, so the finished list is taken apart and extended below.
    const { meta } = head({
      title: "Admin Console — Quillmoor",
      description: "Staff management console for Quillmoor players, rewards and audit history.",
      ogTitle: "Admin Console — Quillmoor",
      ogDescription: "Staff-only Quillmoor management console.",
      card: "summary",
    });
    // Asks search engines to leave the page out of their results. The spread keeps the entries
    // from `head` in front.
    return { meta: [...meta, { name: "robots", content: "noindex" }] };
  },
  component: page(() => import("./admin/StaffConsole")),
});

const AonCampaignRoute = createRoute({
  getParentRoute,
  path: "/aon-campaign",
  // Sets nothing but the title. A shared link therefore still shows the root's `og:title` and
  // description.
  head: () => head({ title: "Vad ez Adevudi | Quillmoor" }),
  component: page(() => import("./screens/io/menus/AonCampaignPage")),
});

const AuthRoute = createRoute({
  getParentRoute,
  path: "/auth",
  validateSearch: authSearch,
  head: () =>
    head({
      title: "Sign In — Quillmoor Online",
      description:
        "Create your Quillmoor account with email or Google to play online rooms, matchmaking and keep your progress.",
      ogTitle: "Sign In — Quillmoor Online",
      ogDescription: "Sign in to play Quillmoor online with friends in private rooms or quick match.",
      card: "summary_large_image",
    }),
  component: page(() => import("./shell/accounts/AuthPage")),
});

/** Switched off: every address of the section leads to the online hub. */
const BoxHuntRoute = createRoute({
  getParentRoute,
  path: "/box-hunt",
  // The router runs this before the hooks and components of the child routes, so `/box-hunt/play`
  // is redirected as well. The redirect has to be thrown: that is what stops the loading of this
  // route.
  beforeLoad: () => {
    throw redirect({ to: "/online" });
  },
  component: Outlet,
});

/**
 * Needs no component, as the parent redirects before it could show. It exists so that the address
 * matches the section instead of counting as not found.
 */
const BoxHuntPlayRoute = createRoute({ getParentRoute: () => BoxHuntRoute, path: "/play" });
const BoxHuntIndexRoute = createRoute({ getParentRoute: () => BoxHuntRoute, path: "/" });

const CampaignRoute = createRoute({
  getParentRoute,
  path: "/campaign",
  // Without `card` the root's `og:type` and large picture card stay in force.
  head: () =>
    head({
      title: "Quillmoor Campaign — Islands, Stars & Bosses",
      description:
        "Play the offline Quillmoor campaign: seven colorful island worlds, level objectives, three stars per level and friendly bosses.",
      ogTitle: "Quillmoor Campaign — Islands, Stars & Bosses",
      ogDescription: "Travel from Summer Paradise to Cosmic Island, one life per level attempt.",
    }),
  component: page(() => import("./screens/campaign/CampaignMapPage")),
});

const HeroesRoute = createRoute({
  getParentRoute,
  path: "/heroes",
  head: () =>
    head({
      title: "DAZIDA DE — Team Battle | Quillmoor",
      description:
        "DAZIDA DE: every player fights on the BLUE team against an ever-growing RED army in 15-minute battles for the map.",
      ogTitle: "DAZIDA DE — Team Battle",
      ogDescription: "All players BLUE. All bots RED. 15 minutes to own the map.",
      card: "summary_large_image",
    }),
  component: page(() => import("./screens/heroes/match/HeroesPage")),
});

const HeroesLobbyRoute = createRoute({
  getParentRoute,
  path: "/heroes-lobby",
  // The small card replaces the large one that the root sets.
  head: () =>
    head({
      title: "DAZIDA DE — Lobby | Quillmoor",
      description:
        "DAZIDA DE lobby: the collective all-time best score and the heroes who set it. Team battle — all players BLUE versus the RED army.",
      ogTitle: "DAZIDA DE — Lobby",
      ogDescription: "See the all-time best BLUE score and the heroes who made it.",
      card: "summary",
    }),
  component: page(() => import("./screens/heroes/lobby/HeroesLobbyPage")),
});

const OnlineRoute = createRoute({
  getParentRoute,
  path: "/online",
  validateSearch: roomSearch,
  // Describes the hub in general; a room code in the address changes none of these texts.
  head: () =>
    head({
      title: "Quillmoor Online — Rooms & Quick Match",
      description:
        "Join a Quillmoor room with a QM code, host your own private lobby or jump straight into quick match.",
      ogTitle: "Quillmoor Online — Rooms & Quick Match",
      ogDescription: "Play Quillmoor online: room codes, lobbies, ready-up and one-life matches.",
      card: "summary_large_image",
    }),
  component: page(() => import("./screens/rooms/hub/OnlineHubPage")),
});

const PlayRoute = createRoute({
  getParentRoute,
  path: "/play",
  validateSearch: playSearch,
  head: () =>
    head({
      title: "Play Quillmoor — Summer Paradise Match",
      description:
        "Rededored Uvar in Summer Paradise: dodge bots, grab glowing Rush Boxes and paint the island in your color.",
      ogTitle: "Play Quillmoor — Summer Paradise Match",
      ogDescription: "Capture land, open Rush Boxes and earn coins and XP.",
    }),
  component: page(() => import("./screens/play/PlayPage")),
});

const TutorialRoute = createRoute({
  getParentRoute,
  path: "/tutorial",
  head: () =>
    head({
      title: "Quillmoor Tutorial — Learn to Capture Territory",
      description:
        "An animated Quillmoor instruction book: capture territory, avoid trails, one life, Rush Boxes, power-ups, DASH!, Campaign and IO.",
      ogTitle: "Quillmoor Tutorial — Learn to Capture Territory",
      ogDescription: "Ten animated pages teaching every core Quillmoor mechanic in a couple of minutes.",
      card: "summary_large_image",
    }),
  component: page(() => import("./menus/tutorial/TutorialPage")),
});

/**
 * Has no `head`, so title and texts are those of the root. `$runId` takes whatever stands in that
 * part of the address.
 */
const BossRushRunIdRoute = createRoute({
  getParentRoute,
  path: "/boss-rush/$runId",
  component: page(() => import("./bossrush/run/BossRushRunPage")),
});

const IoWorldRoute = createRoute({
  getParentRoute,
  path: "/io/$world",
  validateSearch: ioWorldSearch,
  // Asynchronous because the campaign data is imported on demand; a static import would put it
  // into the code that loads at start.
  head: async ({ params }) => {
    const { findWorld } = await import("./data/campaign/campaign");
    // An unknown world gives undefined here, and the general texts are used: the title becomes
    // "Quillmoor IO — Open Online World | Quillmoor".
    const name = findWorld(params.world)?.name;
    const heading = name ? `${name} — IO` : "Quillmoor IO";
    return head({
      title: `${heading} — Open Online World | Quillmoor`,
      description: name
        ? `Play ${name} in Quillmoor IO: real players, one life per session, and a whole open world to paint in your color.`
        : "Drop into the Quillmoor open world: real players, one life, a huge island to paint in your color.",
      ogTitle: `${heading} — Open Online World`,
      ogDescription:
        "Open world · Online · Play with others. Capture territory and climb the live IO leaderboard.",
      card: "summary_large_image",
    });
  },
  component: page(() => import("./screens/io/match/IoWorldPage")),
});

/**
 * A fixed path part outranks a parameter, so `/io/classic` comes here and not to `IoWorldRoute`
 * with the world "classic", whatever the order in the tree.
 */
const IoClassicRoute = createRoute({
  getParentRoute,
  path: "/io/classic",
  head: () =>
    head({
      title: "Classic IO — 20 Open Online Worlds | Quillmoor",
      description:
        "Classic Quillmoor IO: 20 open online worlds. Play now in the busiest one, or pick your map.",
    }),
  component: page(() => import("./screens/io/menus/IoClassicPage")),
});

const RoomCodeRoute = createRoute({
  getParentRoute,
  path: "/room/$code",
  // The same texts serve every room, so the code doesn't appear in the title.
  head: () =>
    head({
      title: "Quillmoor Lobby — Ready Up",
      description: "Your Quillmoor room lobby: invite friends with the room code, ready up and rush.",
      ogTitle: "Quillmoor Lobby — Ready Up",
      ogDescription: "Invite friends with a QM room code and start the match.",
      card: "summary_large_image",
    }),
  component: page(() => import("./screens/rooms/lobby/RoomLobbyPage")),
});

/**
 * The trailing slash marks the index of `/boss-rush`; an address with a further part goes to
 * `BossRushRunIdRoute`.
 */
const BossRushIndexRoute = createRoute({
  getParentRoute,
  path: "/boss-rush/",
  head: () =>
    head({
      title: "Zevora Rizu — Co-op Stages for Six | Quillmoor",
      description:
        "Quillmoor Zevora Rizu: one arena, ten stages, up to six players on one blue team. Paint together, keep each other standing, and clear the stage.",
      ogTitle: "Zevora Rizu — Co-op Stages for Six",
      ogDescription: "One arena. Ten stages. One team.",
      card: "summary_large_image",
    }),
  component: page(() => import("./bossrush/lobby/BossRushLobbyPage")),
});

const IoIndexRoute = createRoute({
  getParentRoute,
  path: "/io/",
  head: () =>
    head({
      title: "IO Modes — Classic IO and Vad ez Adevudi | Quillmoor",
      description:
        "Two Quillmoor online modes: Classic IO on 20 open worlds, and Vad ez Adevudi - first to 90% wins, stage after stage across 20 worlds.",
      ogTitle: "IO Modes — Classic IO and Vad ez Adevudi",
      ogDescription: "Classic IO on 20 open worlds, and the Vad ez Adevudi journey.",
      card: "summary_large_image",
    }),
  component: page(() => import("./screens/io/menus/IoModesPage")),
});

/**
 * A route takes effect only once it is listed here, and the typed paths for links and redirects
 * are derived from this tree too.
 */
const routeTree = RootRoute.addChildren({
  IndexRoute,
  AdminRoute,
  AonCampaignRoute,
  AuthRoute,
  BoxHuntRoute: BoxHuntRoute.addChildren({ BoxHuntPlayRoute, BoxHuntIndexRoute }),
  CampaignRoute,
  HeroesRoute,
  HeroesLobbyRoute,
  OnlineRoute,
  PlayRoute,
  TutorialRoute,
  BossRushRunIdRoute,
  IoWorldRoute,
  IoClassicRoute,
  RoomCodeRoute,
  BossRushIndexRoute,
  IoIndexRoute,
});

/** A page that comes faster than this shows no loading screen. */
const PENDING_MS = 400;

/**
 * Created once per module load, so the query cache lives as long as the app. A preload stale time
 * of 0 leaves the question of freshness to the query library. Once shown, the loading screen stays
 * for at least 400 ms so that it doesn't flicker, unless a route sets its own minimum as the index
 * does.
 */
export const router = createRouter({
  routeTree,
  context: { queryClient: new QueryClient() },
  scrollRestoration: true,
  defaultPreloadStaleTime: 0,
  defaultPendingComponent: LoadingScreen,
  defaultPendingMs: PENDING_MS,
  defaultPendingMinMs: 400,
  // Without it an error of one page would take the whole layout with it.
  defaultErrorComponent: LoadErrorPage,
});

/** Fetches the page of the address. The age question waits for no page, so on a new device the layout shows at once. */
export async function loadFirstPage(): Promise<void> {
  // Must come before `load`. With the usual 400 ms the layout would mount later, and so would the
  // page fetch that waits for it in `page`.
  if (getAgeGate().status === "unknown") router.options.defaultPendingMs = 0;
  await router.load();
  // Later navigations get the normal delay back, so quick pages change without a loading screen.
  router.options.defaultPendingMs = PENDING_MS;
}

declare module "@tanstack/react-router" {
  // Tells the library's types about this router, so that `redirect({ to: "/online" })` and links
  // are checked against the real paths.
  interface Register {
    router: typeof router;
  }
}
