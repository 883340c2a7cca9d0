/*
 * Checks which addresses count as online pages or as the staff console, filtering lists so that a
 * failure names the paths judged wrongly.
 */
import { expect, it } from "vitest";
import { isAdminRoute, isOnlineRoute } from "./guardedRoutes";

it("knows the pages that need an account", () => {
  const online = [
    "/online",
    "/online/",
    "/room/QM-1234",
    "/io",
    "/io/summer",
    "/box-hunt/play",
    "/heroes-lobby",
  ];
  // Near misses among them: "/iox" has neither a slash nor its end after "/io".
  const free = [
    "/",
    "/onlinex",
    "/online/x",
    "/play",
    "/iox",
    "/boss-rush/",
    "/aon-campaign",
    "/campaign",
    "/auth",
  ];
  expect(online.filter((path) => !isOnlineRoute(path))).toEqual([]);
  expect(free.filter(isOnlineRoute)).toEqual([]);
  expect(["/admin", "/admin/", "/admin/x", "/administer"].filter(isAdminRoute)).toEqual([
    "/admin",
    "/admin/",
  ]);
});
