/** Asks for all known hashes that begin with these five characters. */
export type RequestRange = (prefix: string) => Promise<{ ok: boolean; status: number; text: () => Promise<string> }>

/** This copy of the product asks no such service. */
export class NoBreachService extends Error {}
