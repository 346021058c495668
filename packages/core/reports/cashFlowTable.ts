import { plainCoins } from '~/packages/core/coins'
import { groupRows } from '~/packages/core/groupRows'
import { type DateRange, type Sheet, type SheetRow, titleRow, type Words, writeRange } from './sheet'
import { type BankLine, cashFlow } from './statements'

export type CashFlow = { currency: string; flow: ReturnType<typeof cashFlow> }

/** Where money came from and went, each currency by itself, also where money only lay there. */
export function cashFlows(
  lines: (BankLine & { currency: string | null })[],
  opening: { currency: string; amount: number }[],
): CashFlow[] {
  const moved = groupRows(lines, ({ currency }) => currency ?? 'USD').map(([currency, own]) => ({
    currency,
    flow: cashFlow(own, opening.find((before) => before.currency === currency)?.amount ?? 0),
  }))
  const still = opening
    .filter(({ currency, amount }) => amount !== 0 && moved.every((one) => one.currency !== currency))
    .map(({ currency, amount }) => ({ currency, flow: cashFlow([], amount) }))
  return [...moved, ...still]
}

export function cashFlowTable({ t, tag }: Words, { currency, flow }: CashFlow, range: DateRange): Sheet {
  const sections = {
    operating: t('reports:cash.operating', 'Operating activities'),
    investing: t('reports:cash.investing', 'Investing activities'),
    financing: t('reports:cash.financing', 'Financing activities'),
  }
  const section = (name: keyof typeof sections, net: number): SheetRow[] => [
    titleRow(name, sections[name]),
    ...flow[name].map(({ description, amount, isProposed }, index) => ({
      id: `${name} ${index}`,
      name: isProposed ? t('reports:cash.proposed', '{{name}} (proposed by AI)', { name: description }) : description,
      cells: [amount],
    })),
    {
      id: `net ${name}`,
      kind: 'sum',
      name: t('reports:cash.net', 'Net {{section}}', { section: sections[name] }),
      cells: [net],
    },
  ]
  return {
    currency,
    columns: [
      { label: t('reports:amountsIn', 'Amounts in {{currency}}', { currency }) },
      { label: writeRange(range, tag) },
    ],
    rows: [
      ...section('operating', flow.netOperating),
      ...section('investing', flow.netInvesting),
      ...section('financing', flow.netFinancing),
      { id: 'opening', name: t('reports:cash.opening', 'Opening cash balance'), cells: [flow.openingBalance] },
      { id: 'change', name: t('reports:cash.change', 'Net change in cash'), cells: [flow.netChange] },
      {
        id: 'closing',
        kind: 'result',
        name: t('reports:cash.closing', 'Closing cash balance'),
        cells: [flow.closingBalance],
      },
    ],
  }
}

/** The same for a file. */
export const cashFlowCsv = (flows: CashFlow[], { startDate, endDate }: DateRange): string[][] =>
  flows.flatMap(({ currency, flow }) => {
    const money = (amount: number) => plainCoins(amount, currency)
    const section = (name: string, items: CashFlow['flow']['operating'], net: number) => [
      [name, '', ''],
      ...items.map(({ description, amount }) => ['', description, money(amount)]),
      ['', `Net ${name}`, money(net)],
      [''],
    ]
    return [
      ['Cash Flow Statement'],
      ['Period', `${startDate} → ${endDate}`],
      ['Currency', currency],
      [''],
      ['Section', 'Description', 'Amount'],
      ...section('Operating activities', flow.operating, flow.netOperating),
      ...section('Investing activities', flow.investing, flow.netInvesting),
      ...section('Financing activities', flow.financing, flow.netFinancing),
      ['', 'Opening cash balance', money(flow.openingBalance)],
      ['', 'Net change in cash', money(flow.netChange)],
      ['', 'Closing cash balance', money(flow.closingBalance)],
    ]
  })
