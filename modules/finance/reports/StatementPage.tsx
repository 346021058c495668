import { comma } from '~/packages/core/languages/comma'
import { Download, Printer, Send } from 'lucide-react'
import { lazy, Suspense, useRef, useState, type ReactNode, type RefObject } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { saveCsvAs } from '~/shared/records/csv'
import { useScrollMemory } from '~/shared/records/useScrollMemory'
import { Button } from '~/shared/ui/Button'
import { DatePicker } from '~/shared/ui/DatePicker'
import { DateRangePicker } from '~/shared/ui/DateRangePicker'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { ScrollRegion } from '~/shared/ui/ScrollRegion'
import { KeepReport } from './KeepReport'
import { comparisons, datePresets, presetKeys, type Comparison } from './periods'
import { ReportsLink } from './ReportsLink'
import type { StatementCustomer } from './SendStatement'
import { sheetRows, writeRange, type Sheet } from '~/packages/core/reports/sheet'
import type { Statement } from './useStatement'
import { usePrintReport } from './usePrintReport'

const SendStatement = lazy(() => import('./SendStatement').then((file) => ({ default: file.SendStatement })))

type Props = {
  /** As it is kept, and as its template is called: "profit_loss". */
  type: string
  title: string
  statement: Statement
  /** Whether it is about some days or about the end of one. */
  span: 'range' | 'day'
  canCompare?: boolean
  /** When invoices and bills count, where other reports count them on another day. */
  basis?: string
  /** Choices of this report alone. */
  choices?: ReactNode
  /** What there is to print, keep and take out; undefined until it is here. */
  sheets: Sheet[] | undefined
  /** The file, where it has a form of its own. */
  csv?: { name: string; rows: () => string[][] }
  /** What it is about, where that is not the company itself. */
  subject?: string
  /** To whom it can be sent. */
  customer?: StatementCustomer
  children: (scroller: RefObject<HTMLDivElement | null>) => ReactNode
}

/** The head that all statements share. All but its buttons stands in the address. */
export function StatementPage(props: Props) {
  const { type, title, statement, span, canCompare, basis, choices, sheets, csv, subject, customer, children } = props
  const { t, i18n } = useTranslation('reports')
  const scroller = useRef<HTMLDivElement>(null)
  const print = usePrintReport()
  const [isKeeping, setKeeping] = useState(false)
  const [isSending, setSending] = useState(false)
  const { canAccess } = useModuleAccess()
  const canKeep = canAccess('finance', 'contribute')
  const { range, day, entityId } = statement
  const { entities } = useSelectedEntity()
  const company = entities.length > 1 ? entities.find(({ id }) => id === entityId)?.entity_name : undefined
  const isReady = sheets !== undefined && sheets.length > 0
  useScrollMemory(scroller, isReady)
  const period =
    span === 'day'
      ? t('asAt', 'As of {{day}}', { day: writeRange({ startDate: day, endDate: day }, i18n.language) })
      : writeRange(range, i18n.language)
  const place = span === 'day' ? day : `${range.startDate}-to-${range.endDate}`
  const save = () =>
    sheets && void saveCsvAs(csv?.name ?? `${type.replaceAll('_', '-')}-${place}`, csv?.rows() ?? sheetRows(sheets))
  return (
    <Page
      title={title}
      ground="sheet"
      scrolls={false}
      path={<ReportsLink />}
      actions={
        <>
          <IconButton icon={Download} label={t('export', 'Export as CSV')} disabled={!isReady} onClick={save} />
          <IconButton
            icon={Printer}
            label={t('print', 'Print')}
            disabled={!isReady}
            onClick={() => sheets && print(type, sheets, { title, period, subtitle: subject, notes: basis }, entityId)}
          />
          {customer && (canKeep || canAccess('sales', 'contribute')) && (
            <Button icon={Send} disabled={!isReady} onClick={() => setSending(true)}>
              {t('sendStatement', 'Send to customer')}
            </Button>
          )}
          {canKeep && (
            <Button variant="primary" disabled={!isReady} onClick={() => setKeeping(true)}>
              {t('save', 'Save')}
            </Button>
          )}
        </>
      }
    >
      <div className="flex shrink-0 flex-wrap items-center gap-2 px-4 pb-3 md:px-6">
        {span === 'range' ? <RangeChoice statement={statement} /> : <DayChoice statement={statement} />}
        {canCompare && <ComparisonChoice statement={statement} />}
        <CompanyChoice statement={statement} />
        {choices}
      </div>
      {basis && <p className="shrink-0 px-4 pb-3 text-sm text-muted-foreground md:px-6">{basis}</p>}
      <ScrollRegion ref={scroller} className="scroll-region pb-8">
        {children(scroller)}
      </ScrollRegion>
      {isSending && sheets && customer && (
        <Suspense>
          <SendStatement {...{ customer, type, statement }} onClose={() => setSending(false)} />
        </Suspense>
      )}
      {isKeeping && sheets && (
        <KeepReport
          type={type}
          name={[title, subject, company, period].filter(Boolean).join(comma())}
          range={span === 'day' ? { startDate: day, endDate: day } : range}
          sheets={sheets}
          entityId={entityId}
          onClose={() => setKeeping(false)}
        />
      )}
    </Page>
  )
}

function RangeChoice({ statement: { range, rangeKey, change } }: { statement: Statement }) {
  const { t, i18n } = useTranslation('reports')
  const options = [
    ...presetKeys.map((value) => ({ value, label: t(datePresets[value].key, datePresets[value].english) })),
    { value: 'custom' as const, label: t('preset.custom', 'Other Days') },
  ]
  return (
    <>
      <DropdownSelect
        align="start"
        label={t('range', 'Range')}
        options={options}
        value={options.find(({ value }) => value === rangeKey)?.value}
        onChange={(next) =>
          change(
            next === 'custom'
              ? { range: null, from: range.startDate, to: range.endDate }
              : { range: next, from: null, to: null },
          )
        }
      />
      {rangeKey === 'custom' ? (
        <div className="w-60">
          <DateRangePicker
            label={t('days', 'Days')}
            hideLabel
            size="sm"
            value={{ from: range.startDate, to: range.endDate }}
            onChange={({ from, to }) => from && to && change({ from, to })}
          />
        </div>
      ) : (
        <span className="text-sm text-muted-foreground">{writeRange(range, i18n.language)}</span>
      )}
    </>
  )
}

function DayChoice({ statement: { day, today, change } }: { statement: Statement }) {
  const { t } = useTranslation('reports')
  return (
    <div className="w-44">
      <DatePicker
        label={t('finance:asOf', 'As of')}
        hideLabel
        required
        size="sm"
        value={day}
        onChange={(next) => change({ day: next && next !== today ? next : null })}
      />
    </div>
  )
}

function ComparisonChoice({ statement: { comparison, change } }: { statement: Statement }) {
  const { t } = useTranslation('reports')
  return (
    <DropdownSelect<Comparison | 'none'>
      align="start"
      label={t('compare.label', 'Compare with')}
      options={[
        { value: 'none', label: t('compare.none', 'No comparison') },
        ...(Object.keys(comparisons) as Comparison[]).map((value) => ({
          value,
          label: t(comparisons[value].key, comparisons[value].english),
        })),
      ]}
      value={comparison ?? 'none'}
      onChange={(next) => change({ compare: next === 'none' ? null : next })}
    />
  )
}

function CompanyChoice({ statement: { entityId, change } }: { statement: Statement }) {
  const { t } = useTranslation('reports')
  const { entities } = useSelectedEntity()
  if (entities.length < 2) return null
  return (
    <DropdownSelect
      align="start"
      label={t('legal:company', 'Entity')}
      options={entities.map(({ id, entity_name }) => ({ value: id, label: entity_name }))}
      value={entityId}
      onChange={(company) => change({ company })}
    />
  )
}
