/** A file that cannot be read, and why, in words for whoever uploaded it. */
export class UnreadableFile extends Error {}
