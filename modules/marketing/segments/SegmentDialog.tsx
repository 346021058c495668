import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { contactChoicesQuery } from '~/modules/growth/services/contactChoices'
import { contactList, contactStatuses } from '~/modules/growth/services/contactList'
import { useContactSegments } from '~/modules/growth/services/useContactSegments'
import { leadSourceName } from '~/packages/core/customers/leadSourceName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { AddFilter, Filters, type FilterControl } from '~/shared/records/Filters'
import { useStateOptions } from '~/shared/records/states'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Problem } from '~/shared/ui/Problem'
import type { Option } from '~/shared/ui/options'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { Matches } from './Matches'
import { segmentAddress } from './segments'
import { keepSegment, segmentQueries, type Segment } from './segmentsData'

type Props = {
  segment?: Segment
  /** Takes a new one where it was wanted; else its page opens. */
  onCreated?: (id: string) => void
  onClose: () => void
}

/** Makes or changes a list. While its conditions are chosen, it shows who meets them. */
export function SegmentDialog({ segment, onCreated, onClose }: Props) {
  const { t } = useTranslation('marketing')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const [id] = useState(() => segment?.id ?? crypto.randomUUID())
  const [isSaving, setSaving] = useState(false)
  const [rules, setRules] = useState((segment?.filter_criteria ?? {}) as Record<string, string[]>)
  const form = useForm(
    {
      name: segment?.name ?? '',
      description: segment?.description ?? '',
      way: segment && !segment.is_dynamic ? ('hand' as const) : ('rules' as 'rules' | 'hand'),
    },
    ({ name }) => ({ name: !name.trim() && t('segments.nameless', 'Enter a name') }),
  )
  const isDynamic = form.values.way === 'rules'
  const lacksRules = isDynamic && Object.keys(rules).length === 0

  async function save() {
    if (!form.check() || lacksRules) return
    const { name, description } = form.values
    const fields = {
      name: name.trim(),
      description: description.trim() || null,
      is_dynamic: isDynamic,
      filter_criteria: isDynamic ? rules : {},
    }
    setSaving(true)
    try {
      await keepSegment(workspaceId, id, fields, segment?.kind)
    } catch (error) {
      const text = reasonOf(error)
      const title = segment
        ? t('segments.notSaved', 'The segment could not be saved')
        : t('i18n.failedToCreateSegment', 'Failed to create segment')
      return showToast({ kind: 'error', title, text })
    } finally {
      setSaving(false)
    }
    for (const name of segmentQueries) void queryClient.invalidateQueries({ queryKey: [name] })
    onClose()
    if (segment) return
    showToast({ title: t('i18n.segmentCreated', 'Segment created') })
    if (onCreated) onCreated(id)
    else void navigate(segmentAddress(id))
  }

  return (
    <Dialog
      title={segment ? t('segments.edit', 'Edit segment') : t('nav:newSegment', 'New Segment')}
      onClose={onClose}
      action={{
        label: segment ? t('segments.save', 'Save segment') : t('segments.create', 'Create segment'),
        onClick: () => void save(),
        loading: isSaving,
      }}
    >
      <div className="grid gap-4">
        <TextField {...form.field('name')} label={t('name', 'Name')} />
        <TextField {...form.field('description')} label={t('segments.description', 'Description')} />
        {!segment && (
          <RadioGroup
            {...form.field('way')}
            label={t('segments.way', 'How people come in')}
            options={[
              {
                value: 'rules',
                label: t('segments.byRules', 'By conditions'),
                note: t('segments.byRulesNote', 'Everybody who meets them is in, now and later'),
              },
              {
                value: 'hand',
                label: t('segments.byHand', 'By hand'),
                note: t('segments.byHandNote', 'You add them one by one'),
              },
            ]}
          />
        )}
        {isDynamic && (
          <>
            <Conditions rules={rules} onChange={setRules} ownId={segment?.id} />
            {form.isTried && lacksRules && (
              <Problem size="sm">{t('segments.noRules', 'Add at least one condition')}</Problem>
            )}
            <Matches rules={rules} />
          </>
        )}
      </div>
    </Dialog>
  )
}

type ConditionProps = {
  rules: Record<string, string[]>
  onChange: (rules: Record<string, string[]>) => void
  ownId?: string
}

/** The filters of the list of contacts. */
function Conditions({ rules, onChange, ownId }: ConditionProps) {
  const { t, i18n } = useTranslation('marketing')
  const { data } = useQuery(contactChoicesQuery(useWorkspaceId()))
  const { segments } = useContactSegments()
  const status = useStateOptions(contactStatuses)
  const countries = new Intl.DisplayNames([i18n.language], { type: 'region', fallback: 'code' })
  const nameOf = (country: string) => (/^[A-Z]{2}$/.test(country) ? (countries.of(country) ?? country) : country)
  const choices = data?.[0]
  const options: Record<string, Option[]> = {
    status,
    country: (choices?.countries ?? []).map((value) => ({ value, label: nameOf(value) })),
    industry: (choices?.industries ?? []).map((value) => ({ value, label: value })),
    source: (choices?.sources ?? []).map((value) => ({ value, label: leadSourceName(value, t) })),
    tags: (choices?.tags ?? []).map((value) => ({ value, label: value })),
    lists: segments.filter(({ id }) => id !== ownId).map(({ id, name }) => ({ value: id, label: name })),
  }
  const control: FilterControl = {
    state: { filters: rules },
    setFilter: (id, values) => {
      const { [id]: _, ...others } = rules
      onChange(values.length > 0 ? { ...others, [id]: values } : others)
    },
  }
  return (
    <fieldset>
      <legend className="mb-1.5 text-sm font-medium">{t('segments.rules', 'Conditions')}</legend>
      <div className="flex flex-wrap items-center gap-2">
        <Filters control={control} filters={contactList.filters} options={options} />
        <AddFilter control={control} filters={contactList.filters} options={options} />
      </div>
    </fieldset>
  )
}
