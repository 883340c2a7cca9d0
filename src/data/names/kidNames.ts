/**
 * Names of kid accounts. The backend's sign-up uses this very file, so it imports nothing.
 */

/** The order of both lists is part of the format: names made from hashes index them. */
export const KID_NAME_ADJECTIVES = [
  "Sunny",
  "Zippy",
  "Brave",
  "Lucky",
  "Jolly",
  "Swift",
  "Happy",
  "Mighty",
  "Bouncy",
  "Cosmic",
  "Fizzy",
  "Sparky",
  "Speedy",
  "Clever",
  "Turbo",
  "Glowy",
  "Breezy",
  "Snappy",
  "Dizzy",
  "Minty",
  "Super",
  "Frosty",
  "Peppy",
  "Starry",
  "Cheery",
  "Golden",
];

export const KID_NAME_ANIMALS = [
  "Otter",
  "Panda",
  "Tiger",
  "Koala",
  "Fox",
  "Parrot",
  "Turtle",
  "Bunny",
  "Gecko",
  "Llama",
  "Whale",
  "Owl",
  "Kitten",
  "Puppy",
  "Crab",
  "Lion",
  "Zebra",
  "Hippo",
  "Seal",
  "Moose",
  "Duck",
  "Frog",
  "Yak",
  "Pony",
  "Robin",
  "Lemur",
];

/** Kid accounts have no mailbox: nobody can register this ending. */
export const KID_EMAIL_DOMAIN = "kids.quillmoor.invalid";

/** What tells a kid account: fields of the backend's user record. */
export interface AccountFacts {
  email?: string | null;
  app_metadata?: Record<string, unknown>;
}

function pick(range: number): number {
  const random = globalThis.crypto?.getRandomValues?.(new Uint32Array(1))[0];
  return random === undefined ? Math.floor(Math.random() * range) : random % range;
}

/** A name such as SunnyOtter4821; it may be taken. */
export function generateKidUsername(): string {
  const adjective = KID_NAME_ADJECTIVES[pick(KID_NAME_ADJECTIVES.length)];
  const animal = KID_NAME_ANIMALS[pick(KID_NAME_ANIMALS.length)];
  return `${adjective}${animal}${1000 + pick(9000)}`;
}

const FORM = `^(${KID_NAME_ADJECTIVES.join("|")})(${KID_NAME_ANIMALS.join("|")})([1-9][0-9]{3})$`;
const EXACT_NAME = new RegExp(FORM);
const TYPED_NAME = new RegExp(FORM, "i");

export function isKidUsername(text: string): boolean {
  return EXACT_NAME.test(text);
}

/** A typed name in its exact form, or null when it is none. */
export function canonicalKidUsername(text: string): string | null {
  const parts = TYPED_NAME.exec(text.replace(/[\s_.-]+/g, ""));
  if (!parts) return null;
  const [adjective, animal] = [parts[1], parts[2]].map(
    (word) => word[0].toUpperCase() + word.slice(1).toLowerCase(),
  );
  return adjective + animal + parts[3];
}

export function kidEmail(username: string): string {
  return `${username.toLowerCase()}@${KID_EMAIL_DOMAIN}`;
}

export function isKidAccount(user: AccountFacts | null | undefined): boolean {
  if (!user) return false;
  const mark = user.app_metadata?.kid;
  return mark === true || mark === "true" || (user.email ?? "").endsWith(`@${KID_EMAIL_DOMAIN}`);
}
