/**
 * Takes the place of the backend client's file storage in the build. The game keeps no files there, and the client
 * would bring that part into the first download all the same.
 */
export class StorageClient {}
export class StorageApiError extends Error {}
