import { useQuery } from '@tanstack/react-query'
import { checkPackages, checkProviders } from '~/modules/people/recruitment/backgroundCheck'
import { candidateName, type Candidate } from '~/modules/people/recruitment/recruitment'
import { activeCandidatesQuery } from '~/modules/people/recruitment/recruitmentData'
import { useCandidateChanges } from '~/modules/people/recruitment/useRecruitment'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { useForm } from '~/shared/records/useForm'
import { useTextOptions } from '~/shared/records/useTextOptions'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { useToday } from '~/shared/ui/useToday'

type Props = { candidate?: Pick<Candidate, 'id' | 'first_name' | 'last_name' | 'email'>; onClose: () => void }

/** Notes that somebody looks into a candidate's background. A new request takes the place of the one before. */
export function CheckDialog({ candidate, onClose }: Props) {
  const { t } = useTranslation('recruitment')
  const today = useToday()
  const { change } = useCandidateChanges()
  const { data: known = [] } = useQuery({ ...activeCandidatesQuery(useWorkspaceId()), enabled: !candidate })
  const form = useForm({ id: candidate?.id ?? null, provider: 'agency', package: 'standard' }, ({ id }) => ({
    id: !id && t('check.nobody', 'Please select a candidate'),
  }))
  const { values, field } = form
  const providers = useTextOptions(checkProviders)
  const request = async () => {
    const person = candidate ?? known.find(({ id }) => id === values.id)
    if (!form.check() || !person) return
    const { data } = await backendClient
      .from('candidates')
      .select('metadata')
      .eq('id', person.id)
      .single()
      .throwOnError()
    const background_check = {
      id: crypto.randomUUID(),
      candidate_id: person.id,
      provider: values.provider,
      package: values.package,
      status: 'pending',
      progress: 0,
      initiated_at: today,
    }
    await change.mutateAsync({
      id: person.id,
      changes: { metadata: { ...jsonObject(data.metadata), background_check } },
    })
    showToast({
      title: t('check.done', 'Background check initiated'),
      text: t('check.logged', 'Request logged for {{name}} via {{provider}}', {
        name: candidateName(person),
        provider: providers.find(({ value }) => value === values.provider)?.label,
      }),
    })
    onClose()
  }
  return (
    <Dialog
      title={t('check.new', 'Request a check')}
      text={t('check.text', 'This only records the request. Tell whoever does the check yourself.')}
      onClose={onClose}
      action={{
        label: t('check.request', 'Request check'),
        loading: change.isPending,
        onClick: () => void request().catch(() => undefined),
      }}
    >
      <div className="grid gap-4">
        {!candidate && (
          <Combobox
            {...field('id')}
            label={t('candidate.title', 'Candidate')}
            options={known.map((one) => ({ value: one.id, label: candidateName(one) }))}
          />
        )}
        <Select
          {...field('package')}
          label={t('check.what', 'What is checked')}
          options={Object.entries(checkPackages).map(([value, { name }]) => ({
            value,
            label: t(name.key, name.english),
          }))}
        />
        <Select {...field('provider')} label={t('check.by', 'Done by')} options={providers} />
      </div>
    </Dialog>
  )
}
