import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { DuplicateGroup } from '~/packages/core/customers/dataQuality'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { Skeleton } from '~/shared/ui/Skeleton'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { likeCompaniesQuery } from './qualityData'

type Props = {
  group: DuplicateGroup
  onMerge: (keep: string, others: string[]) => Promise<void>
  onClose: () => void
}

/** Asks which of some companies stays, with what is known of each. */
export function MergeCompanies({ group: { items }, onMerge, onClose }: Props) {
  const { t } = useTranslation('crm')
  const { formatDate } = useLocaleFormat()
  const query = useQuery(likeCompaniesQuery(items.map(({ id }) => id)))
  const [keep, setKeep] = useState(items[0]!.id)
  const [others, setOthers] = useState(new Set(items.map(({ id }) => id)))
  const merged = [...others].filter((id) => id !== keep)
  const merge = useMutation({
    mutationFn: () => onMerge(keep, merged),
    onSuccess: onClose,
    meta: { failureTitle: t('quality.notMerged', 'The companies could not be merged') },
  })
  const toggle = (id: string, isOn: boolean) => {
    const next = new Set(others)
    if (isOn) next.add(id)
    else next.delete(id)
    setOthers(next)
  }
  return (
    <Dialog
      title={t('quality.mergeTitle', 'Merge companies')}
      text={t(
        'quality.mergeText',
        'Contacts, deals, invoices and all else move to the company that stays. The others are deleted, which cannot be undone.',
      )}
      onClose={onClose}
      action={{
        label: t('quality.mergeAction', 'Merge companies'),
        onClick: () => merge.mutate(),
        loading: merge.isPending,
        disabled: merged.length === 0 || !query.data,
      }}
    >
      <QueryView query={query} size="panel" skeleton={<Skeleton rows={items.length} />}>
        {(companies) => (
          <div className="grid gap-4">
            <RadioGroup
              label={t('quality.stays', 'Which one stays?')}
              options={companies.map((company) => ({
                value: company.id,
                label: company.name,
                note: [
                  company.domain,
                  company.phone,
                  company.headquarters,
                  t('quality.people', {
                    count: company.contacts[0]?.count ?? 0,
                    defaultValue_one: '{{count}} contact',
                    defaultValue_other: '{{count}} contacts',
                  }),
                  t('quality.deals', {
                    count: company.deals[0]?.count ?? 0,
                    defaultValue_one: '{{count}} deal',
                    defaultValue_other: '{{count}} deals',
                  }),
                  t('quality.since', 'here since {{day}}', { day: formatDate(company.created_at) }),
                ]
                  .filter(Boolean)
                  .join(' · '),
              }))}
              value={keep}
              onChange={setKeep}
            />
            {companies.length > 2 && (
              <fieldset className="grid gap-2">
                <legend className="mb-1.5 text-sm font-medium">{t('quality.which', 'Which ones are the same?')}</legend>
                {companies
                  .filter(({ id }) => id !== keep)
                  .map(({ id, name, domain }) => (
                    <Checkbox
                      key={id}
                      label={domain ? `${name} (${domain})` : name}
                      value={others.has(id)}
                      onChange={(isOn) => toggle(id, isOn)}
                    />
                  ))}
              </fieldset>
            )}
          </div>
        )}
      </QueryView>
    </Dialog>
  )
}
