import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { Download, Printer } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { plainCoins, writeCoins } from '~/packages/core/coins'
import { bankCodeName } from '~/packages/core/documents/bankCodeName'
import { lineWords } from '~/packages/core/documents/lineWords'
import { tagsFor } from '~/packages/core/languages/letterIn'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { translations, type Translate } from '~/packages/core/translations'
import { placeOfCustomer } from '~/packages/core/documents/taxAbroad'
import { taxesOf, taxOnPaper } from '~/packages/core/documents/taxes'
import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { CustomerFrame } from '~/shared/sharing/CustomerFrame'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { useVisitorFonts } from '~/shared/fonts/visitorFonts'
import { useRefusal } from '~/shared/sharing/useRefusal'
import { writeDay } from '~/shared/ui/days'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { writeExactly } from '~/shared/ui/money'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useToday } from '~/shared/ui/useToday'
import { askInvoice, type OpenedInvoice, type OpenedKind } from './openedInvoice'
import { PayInvoice } from './PayInvoice'

type Props = { access: LinkAccess; kind?: OpenedKind; onRefused: () => void }
type Line = { id: string; name: string; quantity: number; price: number; amount: number }

const joined = (...parts: (Json | undefined)[]) =>
  parts.filter((part): part is string => typeof part === 'string' && part !== '').join(comma())

const linesOf = (items: Json, write: (amount: number) => string, t: Translate): Line[] =>
  (Array.isArray(items) ? items : []).map((item, index) => {
    const line = jsonObject(item ?? null)
    const { name, description, quantity, unit_price, amount } = line
    const [many, price] = [Number(quantity ?? 1), Number(unit_price ?? 0)]
    return {
      id: String(index),
      name: lineWords(joined(name, description), line, write, t),
      quantity: many,
      price,
      amount: Number(amount ?? many * price),
    }
  })

/** As long as somebody looks at it, not a program that only opens the address. */
const glance = 1000

export function CustomerInvoicePage({ access, kind = 'invoice', onRefused }: Props) {
  const { t, i18n } = useTranslation('bill')
  const today = useToday()
  const invoice = useQuery({
    queryKey: ['customer-invoice', access],
    queryFn: () => askInvoice<OpenedInvoice>(access, 'view', kind),
    staleTime: Infinity,
    retry: false,
  })
  const isRefused = useRefusal(invoice.error, onRefused)
  const isShown = invoice.data !== undefined
  useVisitorFonts(invoice.data?.fonts)
  const tell = useEffectEvent(() => void askInvoice(access, 'seen', kind).catch(() => undefined))
  useEffect(() => {
    if (!isShown) return
    let timer: ReturnType<typeof setTimeout> | undefined
    const look = () => {
      clearTimeout(timer)
      if (document.visibilityState === 'visible') timer = setTimeout(tell, glance)
    }
    look()
    document.addEventListener('visibilitychange', look, { once: true })
    return () => {
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', look)
    }
  }, [isShown])

  if (!invoice.data) {
    return invoice.isError && !isRefused ? (
      <ErrorState title={t('failed', 'The invoice could not be loaded')} onRetry={() => void invoice.refetch()} />
    ) : (
      <Skeleton rows={8} />
    )
  }
  const { paper, seller, workspace, status, amount_due, corrected_on } = invoice.data
  const currency = paper.currency ?? 'USD'
  const reader = placeOfCustomer(paper.company, paper.contact).country
  const { days: language, money: tag } = tagsFor(i18n.language, currency, { home: workspace.country, reader })
  const coins = (amount: number | null | undefined) => writeCoins(amount ?? 0, currency, tag)
  const whole = (amount: number | null | undefined) => writeExactly(amount ?? 0, currency, tag)
  const isCredit = kind === 'credit_note'
  const isPaid = status === 'paid'
  const isVoided = status === 'voided' || status === 'cancelled'
  const name = seller?.legal_name || seller?.entity_name || workspace.name
  const town = jsonObject(seller?.address ?? null).city
  const bank = jsonObject(invoice.data.bank)
  const email = seller?.email || invoice.data.email
  const lines = linesOf(paper.items, coins, translations.t)
  const taxes = taxesOf(paper).map((one): [string, number] => {
    const { rate, tax, net } = one
    const plain =
      net === undefined
        ? t('taxOf', 'Tax {{rate}}%', { rate })
        : t('taxOfNet', 'Tax {{rate}}% of {{net}}', { rate, net: coins(net) })
    return [taxOnPaper(one, i18n.language, { word: t('letters:paper.of', 'of'), write: coins }) ?? plain, tax]
  })

  const print = async () => {
    const { printDocument } = await import('~/shared/documents/printDocument')
    await printDocument(async () => (await import('./printInvoice')).printedInvoice(invoice.data))
  }
  const save = async () => {
    const { saveCsv } = await import('~/shared/records/csv')
    const head = [
      t('description', 'Description'),
      t('quantity', 'Quantity'),
      t('price', 'Unit price'),
      t('amount', 'Amount'),
    ]
    const money = (amount: number) => plainCoins(amount, currency)
    const rows = lines.map((line) => [line.name, String(line.quantity), money(line.price), money(line.amount)])
    await saveCsv(paper.number ?? 'invoice', [
      head,
      ...rows,
      ...[...sums, end].flatMap(([label, amount]) =>
        typeof amount === 'number' ? [[label, '', '', money(amount)]] : [],
      ),
    ])
  }
  const facts: [string, string | null | undefined][] = [
    [t('for', 'For'), paper.company?.name ?? paper.contact?.full_name],
    [t('invoice', 'Invoice'), paper.invoice_number],
    [t('reason', 'Reason'), paper.reason],
    [t('from', 'From'), joined(name, town)],
    [t('issued', 'Issued'), paper.issue_date && writeDay(paper.issue_date, language)],
    [t('corrected', 'Corrected on'), corrected_on && writeDay(corrected_on, language)],
    [t('due', 'Due'), !isPaid && !isVoided && paper.until ? writeDay(paper.until, language) : null],
    [
      t('payTo', 'Pay to'),
      !isCredit && !isPaid && !isVoided ? joined(bank.bank_iban ?? bank.bank_account, bank.bank_name) : null,
    ],
    [
      bankCodeName(jsonText(bank.bank_routing_name), translations.t),
      isPaid || isVoided ? null : jsonText(bank.bank_routing),
    ],
  ]
  const sums: [string, number | null | undefined][] = [
    [t('subtotal', 'Subtotal'), paper.subtotal],
    [
      paper.discount_rate
        ? t('discountOf', 'Discount {{rate}}%', { rate: paper.discount_rate })
        : t('discount', 'Discount'),
      paper.discount ? -paper.discount : null,
    ],
    ...taxes,
    [t('total', 'Total'), isCredit || paper.total === amount_due ? null : paper.total],
    [t('paid', 'Paid'), paper.paid ? -paper.paid : null],
    [t('credited', 'Credited'), paper.credit ? -paper.credit : null],
  ]
  const end: [string, number | null | undefined] = [
    isCredit ? t('credited', 'Credited') : t('amountDue', 'Amount due'),
    isPaid || isVoided ? 0 : isCredit ? paper.total : amount_due,
  ]
  const row = 'flex items-baseline justify-between gap-4'
  return (
    <CustomerFrame
      title={`${isCredit ? t('creditNote', 'Credit note') : t('invoice', 'Invoice')} ${paper.number ?? ''}`}
      workspace={workspace}
      actions={
        <>
          <IconButton
            icon={Printer}
            iconSize={18}
            label={t('print', 'Print or save as PDF')}
            onClick={() => void print()}
          />
          <IconButton icon={Download} iconSize={18} label={t('csv', 'Export CSV')} onClick={() => void save()} />
        </>
      }
    >
      <main className="mx-auto w-full max-w-form flex-1 bg-card text-base sm:my-8 sm:flex-none sm:rounded-lg sm:border sm:shadow-xs">
        <section className="border-b px-5 py-6 sm:px-8">
          <h1 className="text-sm text-muted-foreground">
            {isCredit
              ? t('creditNumbered', 'Credit note {{number}}', { number: paper.number ?? '' })
              : t('numbered', 'Invoice {{number}}', { number: paper.number ?? '' })}
          </h1>
          <p className="heading tnum mt-1 text-3xl">
            <bdi className={isVoided ? 'line-through' : undefined}>
              {whole(isCredit || isPaid || isVoided ? paper.total : amount_due)}
            </bdi>
          </p>
          <p className="mt-1 text-sm text-muted-foreground">
            {isCredit
              ? isVoided
                ? t('creditVoided', 'Voided')
                : t('creditText', 'This was credited to you')
              : isPaid
                ? paper.paid === 0 && paper.credit
                  ? t('isCredited', 'This invoice was credited. There is nothing to pay')
                  : t('isPaid', 'Paid. Thank you')
                : isVoided
                  ? t('isVoided', 'This invoice was cancelled. There is nothing to pay')
                  : paper.until &&
                    (paper.until < today
                      ? t('wasDueOn', 'Was due on {{day}}', { day: writeDay(paper.until, language) })
                      : t('dueOn', 'Due on {{day}}', { day: writeDay(paper.until, language) }))}
          </p>
          {invoice.data.can_pay && (
            <PayInvoice access={access} amount={whole(amount_due)} onPaid={() => void invoice.refetch()} />
          )}
        </section>
        <dl className="grid grid-cols-[minmax(5rem,auto)_1fr] gap-x-4 gap-y-2.5 border-b px-5 py-5 text-sm sm:px-8">
          {facts.map(
            ([label, value]) =>
              value && (
                <div key={label} className="contents">
                  <dt className="text-muted-foreground">{label}</dt>
                  <dd className="wrap-anywhere">
                    <bdi>{value}</bdi>
                  </dd>
                </div>
              ),
          )}
        </dl>
        <section className="border-b px-5 py-2 text-sm sm:px-8">
          {paper.title && (
            <h2 className="pt-3 font-semibold">
              <bdi>{paper.title}</bdi>
            </h2>
          )}
          <ul className="divide-y">
            {lines.map((line) => (
              <li key={line.id} className="py-3">
                <span className={row}>
                  <bdi className="min-w-0 wrap-anywhere">{line.name}</bdi>
                  <bdi className="tnum font-medium">{coins(line.amount)}</bdi>
                </span>
                <bdi className="tnum text-muted-foreground">
                  {line.quantity.toLocaleString(language)} × {coins(line.price)}
                </bdi>
              </li>
            ))}
          </ul>
        </section>
        <dl className="tnum grid gap-2.5 px-5 py-5 text-sm sm:px-8">
          {sums.map(
            ([label, amount]) =>
              amount !== null &&
              amount !== undefined && (
                <div key={label} className={row}>
                  <dt className="text-muted-foreground">{label}</dt>
                  <dd>
                    <bdi>{coins(amount)}</bdi>
                  </dd>
                </div>
              ),
          )}
          <div className={`${row} font-semibold`}>
            <dt>{end[0]}</dt>
            <dd>
              <bdi>{whole(end[1])}</bdi>
            </dd>
          </div>
        </dl>
        {[paper.notes, paper.terms].map(
          (text) =>
            text && (
              <p key={text} className="border-t px-5 py-4 text-sm whitespace-pre-line text-muted-foreground sm:px-8">
                {text}
              </p>
            ),
        )}
        {email && (
          <p className="border-t bg-background px-5 py-5 text-sm text-muted-foreground sm:rounded-b-lg sm:px-8">
            {t('questions', 'Questions?')}{' '}
            <a href={`mailto:${email}`} className="font-medium text-foreground hover:underline">
              {email}
            </a>
          </p>
        )}
      </main>
    </CustomerFrame>
  )
}
