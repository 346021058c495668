import { freemem } from 'node:os'

/** The gigabytes that this machine, or the part of it that is ours, still has. */
export const freeMemory = () => (process.availableMemory?.() ?? freemem()) / 1e9
