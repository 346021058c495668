export type Signal = { kind: string; count: number; points: number }
export type NextStep = {
  should_act: boolean
  action: string
  content_summary: string
  reason: string | null
  /** What speaks for it, for pages that say it in their own words. */
  signal?: Pick<Signal, 'kind' | 'count'>
}

const many = (count: number, one: string, more: string) => (count === 1 ? `1 ${one}` : `${count} ${more}`)

/** What upsets somebody comes before what we want from them. */
const advice: [kind: string, action: string, summary: (count: number) => string][] = [
  ['tickets', 'solve_tickets', (count) => many(count, 'open ticket', 'open tickets')],
  ['invoices', 'ask_about_payment', (count) => many(count, 'overdue invoice', 'overdue invoices')],
  ['talk', 'call', (count) => `No contact noted for ${many(count, 'day', 'days')}`],
  ['deals', 'make_new_offer', (count) => many(count, 'lost deal', 'lost deals')],
]
const worthActing = 0.4

/** What to do next for a customer: nothing as long as little speaks for their leaving. */
export function nextStep(risk: number, signals: Signal[]): NextStep {
  for (const [kind, action, summary] of risk >= worthActing ? advice : []) {
    const found = signals.find((signal) => signal.kind === kind)
    if (!found) continue
    const { count } = found
    return { should_act: true, action, content_summary: summary(count), reason: null, signal: { kind, count } }
  }
  return { should_act: false, action: 'do_nothing', content_summary: '', reason: null }
}
