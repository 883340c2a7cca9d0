/*
 * Builds the main menu page and decides what lies over it. Two pieces of state, one for a panel
 * and one for a dialog, say what is open; the regions set them through callbacks, and the foot of
 * the markup turns them into a `PanelHost` or a dialog. While either is set, the menu counts as
 * covered, which pauses the backdrop, ducks the music and holds back the gift panel. The account
 * and the age check settle which cards are locked and whether inviting goes through the parental
 * gate.
 */
import {
  type ReactNode,
  useCallback,
  useDeferredValue,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { importAgain } from "../../core/importAgain";
import { useStore } from "../../core/store";
import { isKidAccount } from "../../data/names/kidNames";
import { useAuth } from "../../data/player/useAuth";
import { useI18n } from "../../i18n/I18nProvider";
import { useOwed } from "../../screens/owed/useOwed";
import { setMenuMusicDuck } from "../../shell/audio/menuMusic";
import { topDialog } from "../../shell/back/backButton";
import { useIsNotAdult } from "../../shell/family/ageGate";
import { type KidLockBody, KidLockModal } from "../../shell/family/KidLock";
import { requestParentalGate } from "../../shell/family/parentalGate";
import { Logo } from "../../shell/kit/Logo";
import { pageHidden } from "../../shell/pageHidden";
import { useGiftOpening } from "../daily/useGiftOpening";
import {
  BossRushModeCard,
  HeroesModeCard,
  IoModeCard,
  OneChanceModeCard,
  OnlineModeCard,
} from "./cards/modeCards";
import { LobbyBackdrop } from "./LobbyBackdrop";
import styles from "./MainMenu.module.css";
import { createMenuSave } from "./menuSave";
import { FetchedDialog, PanelHost } from "./PanelHost";
import type { MenuPanelId, PanelProps, ShopOpening } from "./panelTypes";
import { AboutDialog } from "./regions/AboutDialog";
import { Dock } from "./regions/Dock";
import { Footer } from "./regions/Footer";
import { Hero } from "./regions/Hero";
import { PlayButton } from "./regions/PlayButton";
import { SignedOutBanner } from "./regions/SignedOutBanner";
import { TopBar } from "./regions/TopBar";

/**
 * The two `KidLockBody` values double as the text that `KidLockModal` shows, so a lock needs no
 * second piece of state to say why it appeared.
 */
type MenuDialog = "about" | "invite" | "share" | KidLockBody;

const loadInviteDialog = async () => (await importAgain(() => import("../player/InviteDialog"))).InviteDialog;
const loadShareDialog = async () =>
  (await importAgain(() => import("../player/ShareAppDialog"))).ShareAppDialog;

/** The hub: every mode, panel and dialog of the game is reached from here. */
function MainMenu(): ReactNode {
  // A signed-out player has `uid` null. `kidLocked` holds for someone not known to be adult who
  // has no kid account; a kid account lifts that lock but still turns `shareMode` on.
  const { t } = useI18n();
  const { user, profile, loading } = useAuth();
  const uid = user?.id ?? null;
  const childMode = useIsNotAdult();
  const kidAccount = isKidAccount(user);
  const kidLocked = childMode && !kidAccount;
  const shareMode = childMode || kidAccount;

  // `createMenuSave` is handed over uncalled, so React runs it for the first render and keeps that
  // one object while the menu is mounted. The actions are bound to `uid` and made anew when the
  // account changes.
  const [menuSave] = useState(createMenuSave);
  const save = useStore(menuSave.store);
  const actions = useMemo(() => menuSave.actionsOf(uid), [menuSave, uid]);
  // Runs before the browser paints, so the menu does not first appear at an old scroll position.
  // What `follow` returns becomes the effect's cleanup and must stay returned.
  useLayoutEffect(() => {
    window.scrollTo({ left: 0, top: 0, behavior: "instant" });
    return menuSave.follow();
  }, [menuSave]);

  const [panel, setPanel] = useState<(ShopOpening & { id: MenuPanelId }) | null>(null);
  const [dialog, setDialog] = useState<MenuDialog | null>(null);
  // `id` is spread last, so nothing in `shop` can replace it. Opening a panel over another swaps
  // it, since there is room for one.
  const open: PanelProps["open"] = useCallback((id, shop) => setPanel({ ...shop, id }), []);
  const close = useCallback(() => setPanel(null), []);
  const closeDialog = useCallback(() => setDialog(null), []);
  useOwed(uid);

  const covered = panel !== null || dialog !== null;
  // Beneath an open dialog, such as the parental gate, the panel would be out of reach and yet take all touches.
  useGiftOpening(uid, () => !covered && !topDialog() && open("gift"));
  // Pausing styles the whole menu anew: not in the task that opens what covers it.
  const unseen = useDeferredValue(useStore(pageHidden) || covered);
  // Depends on `covered` rather than on the panel itself: going straight from one panel to another
  // leaves the music ducked, without a jump in between.
  useEffect(() => {
    if (!covered) return;
    setMenuMusicDuck(true);
    return () => setMenuMusicDuck(false);
  }, [covered]);

  // With `shareMode` on, the share dialog opens only after the gate has answered yes; a refusal
  // leaves the menu as it was.
  async function invite(): Promise<void> {
    if (!shareMode) setDialog("invite");
    else if (await requestParentalGate("link", { always: true })) setDialog("share");
  }

  // `Hero` gets this ref to fill and `LobbyBackdrop` measures it. React attaches refs before it
  // runs effects, so the backdrop can find the pedestal although it comes earlier in the tree.
  const pedestal = useRef<HTMLSpanElement>(null);
  const door = { userId: uid, kidLocked, onKidLock: () => setDialog("kid.lockBody") };

  return (
    <div className={`${styles.menu} ${unseen ? styles.paused : ""}`}>
      <LobbyBackdrop focusRef={pedestal} paused={covered} />
      <main className={styles.page}>
        <TopBar className={styles.top} save={save} uid={uid} diamonds={profile?.diamonds ?? 0} open={open} />
        <div className={styles.brand}>
          <hgroup>
            <Logo floating glossy className={styles.logo} />
            <p className={styles.tagline}>{t("menu.tagline")}</p>
          </hgroup>
          <SignedOutBanner signedIn={user !== null} loading={loading} />
        </div>
        <nav aria-label={t("menu.modes")} className={styles.rowA}>
          <IoModeCard {...door} />
          <OnlineModeCard {...door} />
          <OneChanceModeCard onOpen={() => open("onechance")} />
        </nav>
        <Hero className={styles.hero} save={save} animate={!unseen} pedestal={pedestal} open={open} />
        <nav aria-label={`${t("menu.modes")} 2`} className={styles.rowB}>
          <HeroesModeCard {...door} />
          <BossRushModeCard {...door} />
        </nav>
        <PlayButton className={styles.play} save={save} />
        <Dock
          className={styles.dock}
          shareMode={shareMode}
          open={open}
          onTopPlayers={() => (kidLocked ? setDialog("kid.topBody") : open("top"))}
          onInvite={invite}
          onAbout={() => setDialog("about")}
        />
        <Footer className={styles.footer} uid={uid} />
      </main>

      {panel && (
        <PanelHost
          {...panel}
          {...actions}
          save={save}
          uid={uid}
          childMode={childMode}
          kidAccount={kidAccount}
          open={open}
          close={close}
        />
      )}
      {dialog === "about" && <AboutDialog onClose={closeDialog} />}
      {dialog === "invite" && (
        <FetchedDialog
          load={loadInviteDialog}
          title={t("menu.invite")}
          props={{ signedIn: user !== null, isKid: kidAccount, onClose: closeDialog }}
        />
      )}
      {dialog === "share" && (
        <FetchedDialog load={loadShareDialog} title={t("share.menu")} props={{ onClose: closeDialog }} />
      )}
      {(dialog === "kid.lockBody" || dialog === "kid.topBody") && (
        <KidLockModal body={dialog} onClose={closeDialog} />
      )}
    </div>
  );
}

export { MainMenu as component };
