import { WebSocketServer } from "ws";

/** The small program on a classroom's computer into which the station of the clickers is plugged. */
export function openBridge() {
  const server = new WebSocketServer({ host: "127.0.0.1", port: 9454 });
  // Another demo school on this computer has it already.
  server.on("error", ({ message }) => console.warn(`No clickers here: ${message}`));
  let connected = false;
  server.on("connection", (socket) => {
    if (connected) socket.send(JSON.stringify({ connected }));
  });
  const tell = (message: object) => {
    for (const socket of server.clients) socket.send(JSON.stringify(message));
  };
  return {
    plug(isIn: boolean) {
      connected = isIn;
      tell({ connected });
    },
    press: (key_id: string, button_id: string) => tell({ key_id, button_id }),
    close() {
      for (const socket of server.clients) socket.terminate();
      server.close();
    },
  };
}
