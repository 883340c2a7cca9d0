/// <reference types="vite/client" />

interface ImportMetaEnv {
  /** Address of the hosted backend; empty: the page's own origin answers. */
  readonly VITE_BACKEND_URL?: string;
  /** Publishable key of the hosted backend. */
  readonly VITE_BACKEND_KEY?: string;
  /** Client id for sign-in with Google in a phone app. */
  readonly VITE_GOOGLE_CLIENT_ID?: string;
  /** Public address of the game, used in invite links made on a phone. */
  readonly VITE_PUBLIC_SITE?: string;
  /** Addresses that the About dialog links to; a link without one is left out. */
  readonly VITE_HOME_PAGE_URL?: string;
  readonly VITE_PRIVACY_URL?: string;
  /** Twelve hexadecimal digits, set by the build. */
  readonly VITE_BUILD_ID: string;
  /** Web page that takes requests to delete an account; empty: the profile shows no link. */
  readonly VITE_ACCOUNT_DELETION_URL?: string;
  /** Not a setting: the build derives it from the drawing code. */
  readonly VITE_ART_VERSION: string;
  /** Not a setting: the names of the files in `public/music`, joined by "|". */
  readonly VITE_MUSIC_FILES: string;
}
