/** Where there are several regions, the one in which this copy runs: pages remember by it where a person’s data lies. */
export const ownRegion = (): string | undefined => (process.env.REGIONS?.trim() && process.env.REGION) || undefined
