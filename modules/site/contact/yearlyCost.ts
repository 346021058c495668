import { readNumber } from '~/packages/core/readNumber'

type Figures = { tools: string; hours: string; wage: string }

/** What tools and typing twice cost in a year; nothing until there is a figure for one of them. */
export function yearlyCost({ tools, hours, wage }: Figures, language: string): number | undefined {
  const [toolsCost, hoursLost, hourCost] = [tools, hours, wage].map((typed) => readNumber(typed, language))
  const copying = hoursLost && hourCost ? hoursLost * hourCost * 52 : undefined
  if (!toolsCost && !copying) return undefined
  return (toolsCost ?? 0) * 12 + (copying ?? 0)
}
