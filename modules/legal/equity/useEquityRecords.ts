import { comma } from '~/packages/core/languages/comma'
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useRecordChanges } from '~/shared/records/useRecordChanges'
import { showToast } from '~/shared/ui/showToast'
import {
  deleteStakeholders,
  type ConvertibleInstrument,
  type EquityGrant,
  type EquityPlan,
  type FinancingRound,
  type ShareCertificate,
  type ShareClass,
  type ShareSale,
  type Stakeholder,
  type Valuation,
} from './equityData'
import type { StoredCheck } from './compliance/compliance'
import { equityLists, useEquityRefresh } from './useEquity'
import { useUsedBy } from './useUsedBy'

const lists = equityLists

export function useShareClassChanges() {
  const { t } = useTranslation('equity')
  return useRecordChanges<ShareClass>({
    kind: 'share_class',
    table: 'equity_share_classes',
    lists,
    nameOf: ({ class_name }) => class_name,
    words: {
      notCreated: t('class.notCreated', 'The share class could not be created'),
      deleted: () => t('class.deleted', 'Share class deleted'),
    },
  })
}

export function usePlanChanges() {
  const { t } = useTranslation('equity')
  return useRecordChanges<EquityPlan>({
    kind: 'equity_plan',
    table: 'equity_plans',
    lists,
    nameOf: ({ name }) => name,
    words: {
      notCreated: t('pool.notCreated', 'The option pool could not be created'),
      deleted: () => t('pool.deleted', 'Option pool deleted'),
    },
  })
}

export function useStakeholderChanges() {
  const { t } = useTranslation('equity')
  return useRecordChanges<Stakeholder>({
    kind: 'stakeholder',
    table: 'equity_stakeholders',
    lists,
    nameOf: ({ name }) => name,
    words: {
      notCreated: t('holder.notCreated', 'The holder could not be added'),
      deleted: (count) => t('i18n.deletedStakeholders', 'Deleted {{count}} stakeholder(s)', { count }),
    },
  })
}

/** A certificate is added, and later only its state changes. */
export function useCertificateChanges() {
  const { t } = useTranslation('equity')
  return useRecordChanges<ShareCertificate>({
    kind: 'share_certificate',
    table: 'share_certificates',
    lists,
    nameOf: ({ certificate_number, class_name }) => certificate_number ?? class_name ?? '',
    words: { notCreated: t('certificate.notCreated', 'The certificate could not be added'), deleted: () => '' },
  })
}

/** Deletes those whom nothing in the register names, and says of the others why they stay. */
export function useDeleteHolders() {
  const { t, i18n } = useTranslation('equity')
  const refresh = useEquityRefresh()
  const usedBy = useUsedBy()
  return useMutation({
    mutationFn: deleteStakeholders,
    onSuccess: (kept, asked) => {
      const list = new Intl.ListFormat(i18n.language, { type: 'unit' })
      const granted = kept.filter(({ has_grants }) => has_grants)
      const others = kept.filter(({ has_grants }) => !has_grants)
      if (granted.length > 0) {
        showToast({
          kind: 'error',
          title: t(
            'i18n.cannotDeleteActiveGrants',
            'Cannot delete {{names}} — they have active grants. Cancel or terminate their grants first.',
            { names: granted.map(({ id, name }) => name || id).join(comma()) },
          ),
        })
      }
      if (others.length > 0) {
        showToast({
          kind: 'error',
          title: t('holder.stay', 'The register still needs {{names}}', {
            names: list.format(others.map(({ name }) => name)),
          }),
          text: t('holder.stayText', 'They appear in: {{places}}', {
            places: usedBy(others.flatMap(({ relations }) => relations)),
          }),
        })
      }
      const count = asked.length - kept.length
      if (count > 0) showToast({ title: t('i18n.deletedStakeholders', 'Deleted {{count}} stakeholder(s)', { count }) })
    },
    onSettled: refresh,
    meta: { failureTitle: t('holder.notDeleted', 'Nobody was deleted') },
  })
}

/** Price, end and notes of a grant. Everything else has its own procedure. */
export function useGrantChanges() {
  const { t } = useTranslation('equity')
  return useRecordChanges<EquityGrant>({
    kind: 'equity_grant',
    table: 'equity_grants',
    lists,
    nameOf: ({ grantee_name }) => grantee_name ?? '',
    words: { notCreated: t('grant.notIssued', 'The grant could not be issued'), deleted: () => '' },
  })
}

export function useRoundChanges() {
  const { t } = useTranslation('equity')
  return useRecordChanges<FinancingRound>({
    kind: 'financing_round',
    table: 'equity_financing_rounds',
    lists,
    nameOf: ({ round_name }) => round_name,
    words: {
      notCreated: t('round.notCreated', 'The round could not be recorded'),
      deleted: () => t('round.deleted', 'Round deleted'),
    },
  })
}

export function useConvertibleChanges() {
  const { t } = useTranslation('equity')
  return useRecordChanges<ConvertibleInstrument>({
    kind: 'convertible',
    table: 'equity_convertibles',
    lists,
    nameOf: ({ instrument_name }) => instrument_name ?? '',
    words: {
      notCreated: t('convertible.notCreated', 'The convertible could not be recorded'),
      deleted: () => t('convertible.deleted', 'Convertible deleted'),
    },
  })
}

export function useValuationChanges() {
  const { t } = useTranslation('equity')
  return useRecordChanges<Valuation>({
    kind: 'valuation',
    table: 'equity_valuations',
    lists,
    nameOf: ({ valuation_date }) => valuation_date,
    words: {
      notCreated: t('valuation.notCreated', 'The valuation could not be recorded'),
      deleted: () => t('valuation.deleted', 'Valuation deleted'),
    },
  })
}

export function useSaleChanges() {
  const { t } = useTranslation('equity')
  return useRecordChanges<ShareSale>({
    kind: 'share_sale',
    table: 'equity_share_sales',
    lists,
    nameOf: ({ buyer_name }) => buyer_name,
    words: {
      notCreated: t('sale.notCreated', 'The sale could not be recorded'),
      deleted: () => t('sale.deleted', 'Sale deleted'),
    },
  })
}

export function useComplianceChanges() {
  const { t } = useTranslation('equity')
  return useRecordChanges<StoredCheck>({
    kind: 'compliance_record',
    table: 'equity_compliance_records',
    lists,
    nameOf: ({ name }) => name,
    words: {
      notCreated: t('compliance.notCreated', 'The check could not be recorded'),
      deleted: () => t('compliance.deleted', 'Check deleted'),
    },
  })
}
