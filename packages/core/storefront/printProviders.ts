import type { PrintProvider } from './shop'

/** Who prints what customers order. Each takes orders by the settings that begin with its id, such as `NORDIC_PRINT_KEY`. */
export const printProviders: PrintProvider[] = [
  { id: 'nordic-print', name: 'Nordic Print' },
  { id: 'harbour-press', name: 'Harbour Press' },
  { id: 'fjord-paper', name: 'Fjord Paper' },
]

/** Those that may print something; all where none is named. */
export const allowedProviders = (ids: string[]): PrintProvider[] =>
  ids.length === 0 ? printProviders : printProviders.filter(({ id }) => ids.includes(id))
