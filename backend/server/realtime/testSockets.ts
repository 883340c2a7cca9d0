/** Realtime connections without the client library, for what it would never send and for crowds. */
import { once } from "node:events";
import WebSocket, { type ClientOptions } from "ws";

export interface Account {
  id: string;
  token: string;
}

export async function openSocket(url: string, options?: ClientOptions): Promise<WebSocket> {
  const socket = new WebSocket(`${url.replace("http", "ws")}/realtime/v1/websocket?apikey=local`, options);
  await once(socket, "open");
  return socket.on("error", () => {}); // being cut off shows as "close"
}

export function say(socket: WebSocket, topic: string, event: string, payload: object): void {
  socket.send(JSON.stringify(["1", "1", `realtime:${topic}`, event, payload]));
}

/** Gives the status of the server's reply. */
export function askToJoin(socket: WebSocket, topic: string, token: string, config: object): Promise<string> {
  say(socket, topic, "phx_join", { access_token: token, config });
  return new Promise((resolve) => {
    socket.on("message", function hear(frame: Buffer, isBinary) {
      const [, , , event, payload] = isBinary ? [] : JSON.parse(frame.toString());
      if (event !== "phx_reply") return;
      socket.off("message", hear);
      resolve(payload.status);
    });
  });
}

/** A player's connection to a private channel. */
export async function joinedSocket(
  url: string,
  topic: string,
  { id, token }: Account,
  options?: ClientOptions,
) {
  const socket = await openSocket(url, options);
  const status = await askToJoin(socket, topic, token, { private: true, presence: { key: `u:${id}` } });
  if (status !== "ok") throw new Error(`No way into ${topic}`);
  return socket;
}

/** A broadcast of the event "match". */
export function broadcastFrame(topic: string, json: string): Buffer {
  const name = `realtime:${topic}`;
  return Buffer.concat([Buffer.from([3, 0, 0, name.length, 5, 0, 1]), Buffer.from(`${name}match${json}`)]);
}

export function onBroadcast<T>(socket: WebSocket, heard: (payload: T) => void): void {
  socket.on("message", (frame: Buffer, isBinary) => {
    if (isBinary) heard(JSON.parse(frame.toString("utf8", 5 + frame[1] + frame[2] + frame[3])));
  });
}
