/** Settings of one range of colours, which are shown, and of all others that have some. */
export type ByRange<Settings> = Settings & { color?: string; others?: Record<string, Settings> }

/** Of an adjustment that can also be told something for all colours at once. */
export const allColors = 'all'

export function settingsByRange<Settings extends object>(config: ByRange<Settings>): [range: string, Settings][] {
  const { color = allColors, others = {}, ...own } = config
  return [[color, own as unknown as Settings], ...Object.entries(others).filter(([range]) => range !== color)]
}

/** Shows the settings of another range; those of the last one stay. */
export function showRange(config: Record<string, unknown>, next: string, first: object): Record<string, unknown> {
  const { color: _, others: _others, ...plain } = first as Record<string, unknown>
  const others = Object.fromEntries(settingsByRange(config))
  return { ...plain, ...others[next], color: next, others }
}
