import { useQuery } from '@tanstack/react-query'
import { ExternalLink } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DayProperty, LongTextProperty, NumberProperty, TextProperty } from '~/shared/records/properties'
import { writeDay } from '~/shared/ui/days'
import { QueryView } from '~/shared/ui/QueryView'
import { safeLink } from '~/shared/ui/safeLink'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import { lastRoundQuery, valuationsQuery, type Valuation } from '~/modules/legal/equity/equityData'
import { jsonObject } from '~/packages/db/jsonObject'
import { RegisterSheet } from '~/modules/legal/equity/RegisterSheet'
import { RegisterTable } from '~/modules/legal/equity/RegisterTable'
import { currentValuationOf, isBeforeRound, valuationState, valuedShares } from '~/modules/legal/equity/shares'
import { useEquityRights, useRegister, useShareFormat } from '~/modules/legal/equity/useEquity'
import { useValuationChanges } from '~/modules/legal/equity/useEquityRecords'
import { valuationStates } from './financing'

/** What the company was found to be worth, newest first. */
export function ValuationHistory({ onAdd }: { onAdd?: () => void }) {
  const { t, i18n } = useTranslation('equity')
  const { entityId, currency, totals } = useRegister()
  const { money, price, count } = useShareFormat()
  const lastRound = useQuery(lastRoundQuery(entityId)).data
  const [openId, setOpenId] = useState<string>()
  const valuations = useQuery(valuationsQuery(entityId))
  const opened = valuations.data?.find(({ id }) => id === openId)
  const diluted = totals?.diluted ?? 0
  const day = (value: string | null) => (value ? writeDay(value, i18n.language) : '—')
  const due = (rows: Valuation[]) => {
    const current = currentValuationOf(rows)
    if (rows.length > 0 && !current) {
      return t('valuation.due', 'The latest valuation has expired. A new one is due before you grant options.')
    }
    return (
      current &&
      isBeforeRound(current, lastRound) &&
      t(
        'valuation.dueAfterRound',
        'New shares were sold since the latest valuation. A new one is due before you grant options.',
      )
    )
  }
  return (
    <QueryView query={valuations} errorTitle={t('valuation.allFailed', 'The valuations could not be loaded')}>
      {(rows) => (
        <>
          <RegisterTable
            title={t('valuation.list', 'Valuations')}
            add={onAdd && { label: t('valuation.add', 'Add valuation'), onClick: onAdd }}
            rows={rows}
            nameOf={({ valuation_date }) => day(valuation_date)}
            onOpen={({ id }) => setOpenId(id)}
            isMarked={(row, index) => valuationState(row, index) === 'current'}
            note={due(rows) && <p className="mt-1 text-sm text-amber-text">{due(rows)}</p>}
            empty={t('valuation.none', 'A valuation says what a share is worth, and what options cost')}
            columns={[
              {
                id: 'date',
                label: t('valuation.date', 'Valued on'),
                cell: ({ valuation_date }) => day(valuation_date),
              },
              {
                id: 'method',
                label: t('valuation.method', 'Method'),
                cell: ({ methodology }) => <Tag>{methodology ?? '409A'}</Tag>,
              },
              {
                id: 'provider',
                label: t('valuation.provider', 'Valued by'),
                cell: (row) => row.valuation_provider ?? '—',
              },
              { id: 'until', label: t('valuation.until', 'Valid until'), cell: (row) => day(row.effective_until) },
              {
                id: 'state',
                label: t('status', 'Status'),
                stays: true,
                cell: (row, index) => {
                  const { label, tone } = valuationStates[valuationState(row, index)]
                  return <StatusBadge status="" label={t(label.key, label.english)} variant={tone} />
                },
              },
              {
                id: 'over',
                label: t('valuation.over', 'Shares, fully diluted'),
                isEnd: true,
                cell: (row) => count(valuedShares(row, diluted)),
              },
              {
                id: 'price',
                label: t('valuation.price', 'A share, fully diluted'),
                isEnd: true,
                cell: (row) => {
                  const over = valuedShares(row, diluted)
                  return price(over > 0 ? row.fair_market_value / over : 0, currency, 4)
                },
              },
              {
                id: 'worth',
                label: t('valuation.worth', 'Fair market value'),
                isEnd: true,
                stays: true,
                cell: (row) => money(row.fair_market_value, currency),
              },
              {
                id: 'report',
                label: t('valuation.reportShort', 'Report'),
                isEnd: true,
                cell: ({ report_document_url }) => {
                  const href = report_document_url && safeLink(report_document_url)
                  if (!href) return null
                  return (
                    <a
                      href={href}
                      target="_blank"
                      rel="noreferrer"
                      aria-label={t('valuation.openReport', 'Open the report')}
                      className="inline-flex text-primary-text"
                    >
                      <ExternalLink size={16} aria-hidden />
                    </a>
                  )
                },
              },
            ]}
          />
          {opened && <ValuationSheet valuation={opened} onClose={() => setOpenId(undefined)} />}
        </>
      )}
    </QueryView>
  )
}

type Words = 'valuation_provider' | 'methodology' | 'report_document_url'

function ValuationSheet({ valuation, onClose }: { valuation: Valuation; onClose: () => void }) {
  const { t, i18n } = useTranslation('equity')
  const { canEdit } = useEquityRights()
  const { currency, totals } = useRegister()
  const { update, remove } = useValuationChanges()
  const save = (changes: Partial<Valuation>) => update.mutateAsync({ ...changes, id: valuation.id })
  const text = (name: Words) => ({
    value: valuation[name],
    save: canEdit ? (value: string | null) => save({ [name]: value }) : undefined,
  })
  const day = (name: 'effective_until' | 'board_approval_date') => ({
    value: valuation[name],
    save: canEdit ? (value: string | null) => save({ [name]: value }) : undefined,
  })
  const worth = (name: 'fair_market_value' | 'common_stock_fmv') => ({
    value: valuation[name],
    min: 0,
    decimals: 2,
    unit: ` ${currency}`,
    save: canEdit ? (value: number | null) => save({ [name]: value ?? 0 }) : undefined,
  })
  return (
    <RegisterSheet
      title={t('valuation.of', 'Valuation of {{day}}', { day: writeDay(valuation.valuation_date, i18n.language) })}
      onDelete={canEdit ? () => remove.mutate([valuation.id]) : undefined}
      onClose={onClose}
    >
      <DayProperty
        label={t('valuation.date', 'Valued on')}
        value={valuation.valuation_date}
        save={canEdit ? (date) => save({ valuation_date: date ?? valuation.valuation_date }) : undefined}
      />
      <DayProperty {...day('effective_until')} label={t('valuation.until', 'Valid until')} />
      <NumberProperty {...worth('fair_market_value')} label={t('valuation.worth', 'Fair market value')} />
      <NumberProperty
        label={t('valuation.over', 'Shares, fully diluted')}
        min={0}
        value={valuedShares(valuation, totals?.diluted ?? 0)}
        save={
          canEdit
            ? (fully_diluted_shares) => save({ metadata: { ...jsonObject(valuation.metadata), fully_diluted_shares } })
            : undefined
        }
      />
      <NumberProperty {...worth('common_stock_fmv')} label={t('valuation.common', 'Of which common stock')} />
      <TextProperty {...text('valuation_provider')} label={t('valuation.provider', 'Valued by')} />
      <TextProperty {...text('methodology')} label={t('valuation.method', 'Method')} />
      <DayProperty {...day('board_approval_date')} label={t('valuation.approved', 'Approved by the board')} />
      <TextProperty
        {...text('report_document_url')}
        type="url"
        hrefOf={safeLink}
        label={t('valuation.report', 'Link to the report')}
      />
      <LongTextProperty
        draftOf={valuation.id}
        label={t('notes', 'Notes')}
        value={valuation.notes}
        save={canEdit ? (notes) => save({ notes }) : undefined}
      />
    </RegisterSheet>
  )
}
