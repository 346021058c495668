import { sumOf } from '~/packages/core/sumOf'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { amountReader } from '~/shared/records/columnReaders'

export type CashflowPeriod = {
  period: string
  inflow: number
  outflow: number
  net: number
  /** What is there at the end of the period. */
  eom_balance: number | null
  confidence: Json
}

/** The periods of a model as they are stored. */
export function periodsOf(stored: Json): CashflowPeriod[] {
  if (!Array.isArray(stored)) return []
  return stored.map((one) => {
    const { period, inflow, outflow, net, eom_balance, confidence } = jsonObject(one ?? null)
    const [came, went] = [Number(inflow ?? 0), Number(outflow ?? 0)]
    return {
      period: typeof period === 'string' ? period : '',
      inflow: came,
      outflow: went,
      net: typeof net === 'number' ? net : sumOf([came, -went]),
      eom_balance: typeof eom_balance === 'number' ? eom_balance : null,
      confidence: confidence ?? null,
    }
  })
}

/** How a model goes on if both grow by so many per cent each period. The first period never changes. */
export function projectCashflowScenario(
  periods: CashflowPeriod[],
  inflowGrowth: number,
  outflowGrowth: number,
): CashflowPeriod[] {
  const [first] = periods
  const isChanged = inflowGrowth !== 0 || outflowGrowth !== 0
  let running = first ? (first.eom_balance ?? 0) - first.net : 0
  return periods.map(({ period, inflow, outflow, eom_balance, confidence }, index) => {
    const came = inflow * (1 + inflowGrowth / 100) ** index
    const went = outflow * (1 + outflowGrowth / 100) ** index
    running += came - went
    const end = isChanged ? running : eom_balance
    return {
      period,
      inflow: Math.round(came),
      outflow: Math.round(went),
      net: Math.round(came - went),
      eom_balance: end === null ? null : Math.round(end),
      confidence,
    }
  })
}

export type TypedPeriod = { period: string; inflow: number | null; outflow: number | null }

/** Adds up what somebody typed, from what is there at the start. */
export function writePeriods(typed: TypedPeriod[], opening: number): CashflowPeriod[] {
  let balance = opening
  return typed.map(({ period, inflow, outflow }) => {
    const [came, went] = [inflow ?? 0, outflow ?? 0]
    balance = sumOf([balance, came, -went])
    return { period, inflow: came, outflow: went, net: sumOf([came, -went]), eom_balance: balance, confidence: null }
  })
}

/** So many months from a day on: "2026-05". */
export function monthsAhead(today: string, count: number): string[] {
  const first = Number(today.slice(0, 4)) * 12 + Number(today.slice(5, 7)) - 1
  return Array.from({ length: count }, (_, ahead) => {
    const month = first + ahead
    return `${Math.floor(month / 12)}-${String((month % 12) + 1).padStart(2, '0')}`
  })
}

const heads = {
  period:
    /period|month|måned|månad|date|dato|zeitraum|monat|mois|^mes|mese|maand|kuukausi|miesiąc|mesiac|mesec|месяц|период|μήνας|^ay$|bulan|tháng|เดือน|月|期間|월|חודש|شهر/i,
  inflow:
    /inflow|income|receipt|cash in|\binn|einnahm|einzahl|zufl[uü]ss|entrées|encaissement|ingresos|cobros|entrad|entrat|incass|ingressos|ontvangst|inkomst|indbetal|indtægt|inbetal|intäkt|tulot|wpływ|príjm|prejem|priliv|приход|поступлен|εισπράξ|giriş|tahsilat|masuk|khoản thu|รายรับ|収入|入金|流入|收入|수입|입금|הכנס|תקבול|وارد|مقبوضات/i,
  outflow:
    /outflow|payment|expense|cost|cash out|\but|ausgab|auszahl|abfl[uü]ss|sorties|décaissement|gastos|pagos|salid|saíd|uscit|pagament|despes|uitgav|udbetal|udgift|menot|wydat|výdav|izdat|odliv|расход|выплат|πληρωμ|çıkış|ödeme|keluar|khoản chi|รายจ่าย|支出|出金|流出|지출|출금|הוצא|תשלומ|صادر|مدفوعات/i,
  balance:
    /balance|closing|saldo|solde|bestand|kontostand|сальдо|остаток|υπόλοιπο|bakiye|số dư|คงเหลือ|残高|余额|잔액|יתרה|رصيد/i,
}

/** A table with a line for each period, below a head that names its columns; undefined where there is none. */
export function readModelTable(
  table: string[][],
  locale: string,
): { periods: TypedPeriod[]; opening: number } | undefined {
  const place = (row: string[], name: keyof typeof heads) => row.findIndex((cell) => heads[name].test(cell))
  const at = table.findIndex((row) => place(row, 'inflow') >= 0 && place(row, 'outflow') >= 0)
  const head = table[at]
  if (!head) return undefined
  const [inflowAt, outflowAt, balanceAt] = [place(head, 'inflow'), place(head, 'outflow'), place(head, 'balance')]
  const periodAt = Math.max(place(head, 'period'), 0)
  const columns = [inflowAt, outflowAt, balanceAt]
  const read = amountReader(
    table.slice(at + 1).flatMap((row) => columns.map((column) => row[column] ?? '')),
    locale,
  )
  const amount = (row: string[], column: number) => read(row[column] ?? '') ?? null
  const rows = table.slice(at + 1).filter((row) => row[periodAt]?.trim() && amount(row, inflowAt) !== null)
  const periods = rows.map((row) => ({
    period: row[periodAt]?.trim() ?? '',
    inflow: amount(row, inflowAt),
    outflow: Math.abs(amount(row, outflowAt) ?? 0),
  }))
  const [first, firstRow] = [periods[0], rows[0]]
  if (!first || !firstRow) return undefined
  const closing = balanceAt < 0 ? null : amount(firstRow, balanceAt)
  return { periods, opening: closing === null ? 0 : sumOf([closing, -(first.inflow ?? 0), first.outflow]) }
}
