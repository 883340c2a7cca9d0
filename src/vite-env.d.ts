/// <reference types="vite/client" />

interface ImportMetaEnv {
  /** Address of the hosted backend; empty: the page's own origin answers. */
  readonly VITE_BACKEND_URL?: string;
  /** Publishable key of the hosted backend. */
  readonly VITE_BACKEND_KEY?: string;
  /** Client id of the Google web sign-in. */
  readonly VITE_GOOGLE_CLIENT_ID?: string;
  /** Public address of the game, used in invite links made on a phone. */
  readonly VITE_PUBLIC_SITE?: string;
}
