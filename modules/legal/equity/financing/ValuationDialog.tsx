import { newValuationDefaults } from '~/modules/legal/services/equityDefaults'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { DatePicker } from '~/shared/ui/DatePicker'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { equityToday } from '~/modules/legal/equity/shares'
import { useRegister, useShareFormat } from '~/modules/legal/equity/useEquity'
import { useValuationChanges } from '~/modules/legal/equity/useEquityRecords'

const emptyValuation = () => ({
  valuation_date: equityToday() as string | null,
  effective_until: null as string | null,
  fair_market_value: null as number | null,
  common_stock_fmv: null as number | null,
  preferred_stock_fmv: null as number | null,
  fully_diluted_shares: undefined as number | null | undefined,
  valuation_provider: '',
  methodology: '',
  board_approval_date: null as string | null,
  report_document_url: '',
  notes: '',
})

export function ValuationDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('equity')
  const workspaceId = useWorkspaceId()
  const { entityId, currency, totals } = useRegister()
  const { price } = useShareFormat()
  const { create } = useValuationChanges()
  const form = useForm(emptyValuation, ({ valuation_date, effective_until, fair_market_value }) => {
    const missing = t('i18n.valuationDateAndFmvAreRequired', 'Valuation date and FMV are required')
    return {
      valuation_date: !valuation_date && missing,
      fair_market_value: !fair_market_value && missing,
      effective_until:
        valuation_date &&
        effective_until &&
        effective_until <= valuation_date &&
        t('valuation.early', 'It has to be valid for at least a day'),
    }
  })
  const { values, field } = form
  const { fully_diluted_shares, ...columns } = values
  const diluted = (fully_diluted_shares === undefined ? totals?.diluted : fully_diluted_shares) ?? 0
  return (
    <CreateDialog
      title={t('valuation.new', 'New Valuation')}
      action={t('valuation.create', 'Record valuation')}
      form={form}
      onCreate={(id) =>
        create.mutateAsync({
          ...newValuationDefaults(entityId, workspaceId),
          ...writtenValues(columns),
          id,
          valuation_date: values.valuation_date ?? equityToday(),
          fair_market_value: values.fair_market_value ?? 0,
          common_stock_fmv: values.common_stock_fmv ?? 0,
          metadata: { fully_diluted_shares: diluted },
        })
      }
      onClose={onClose}
    >
      <DatePicker required label={t('valuation.date', 'Valued on')} {...field('valuation_date')} />
      <DatePicker label={t('valuation.until', 'Valid until')} {...field('effective_until')} />
      <MoneyField
        required
        label={t('valuation.worth', 'Fair market value')}
        currency={currency}
        min={0}
        help={
          values.fair_market_value && diluted > 0
            ? t('valuation.each', '{{price}} a share, fully diluted', {
                price: price(values.fair_market_value / diluted, currency, 4),
              })
            : undefined
        }
        {...field('fair_market_value')}
      />
      <NumberField
        label={t('valuation.over', 'Shares, fully diluted')}
        min={0}
        decimals={0}
        help={t('valuation.overText', 'On that day. A later round does not change this price')}
        {...field('fully_diluted_shares')}
        value={diluted || null}
      />
      <MoneyField
        label={t('valuation.common', 'Of which common stock')}
        currency={currency}
        min={0}
        {...field('common_stock_fmv')}
      />
      <TextField label={t('valuation.provider', 'Valued by')} {...field('valuation_provider')} />
      <TextField label={t('valuation.method', 'Method')} placeholder="409A" {...field('methodology')} />
      <DatePicker label={t('valuation.approved', 'Approved by the board')} {...field('board_approval_date')} />
      <TextField type="url" label={t('valuation.report', 'Link to the report')} {...field('report_document_url')} />
      <Textarea label={t('notes', 'Notes')} rows={2} {...field('notes')} />
    </CreateDialog>
  )
}
