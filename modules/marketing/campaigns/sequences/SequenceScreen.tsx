import { useQuery } from '@tanstack/react-query'
import { useParams } from 'react-router'
import { sendersQuery } from '~/modules/growth/services/sendersQuery'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RequireModule } from '~/shared/guards/RequireModule'
import { RecordView } from '~/shared/records/RecordView'
import { QueryView } from '~/shared/ui/QueryView'
import { newStep, sequenceList, type Sequence } from './sequences'
import { SequenceBuilder } from './SequenceBuilder'
import { sequenceQuery } from './sequencesData'

export function SequenceScreen() {
  const { t } = useTranslation('sequences')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(sequenceQuery(useWorkspaceId(), id))}
      failed={t('oneFailed', 'This sequence could not be loaded')}
      missing={t('missing', 'This sequence no longer exists, or you do not have access')}
      list={sequenceList}
    >
      {(stored) => <SequenceBuilder key={stored.id} stored={stored} />}
    </RecordView>
  )
}

const emptySequence = (mailbox: string | null): Sequence => ({
  name: '',
  description: '',
  trigger: 'list_added',
  list: null,
  mailbox,
  steps: [newStep(0)],
})

export function NewSequenceScreen() {
  const senders = useQuery(sendersQuery(useWorkspaceId()))
  return (
    <RequireModule module="marketing" minLevel="contribute" fallback={sequenceList.href}>
      <QueryView query={senders}>
        {([usual]) => <SequenceBuilder beginning={emptySequence(usual?.email ?? null)} />}
      </QueryView>
    </RequireModule>
  )
}
