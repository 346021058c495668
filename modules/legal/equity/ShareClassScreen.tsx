import { useQuery } from '@tanstack/react-query'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { RecordTimeline } from '~/shared/records/timeline/RecordTimeline'
import { ClassBars } from './ClassBars'
import { ClassDetails } from './ClassDetails'
import { ClassHolders } from './ClassHolders'
import { classList } from './equity'
import { classQuery, type ShareClass } from './equityData'
import { RemoveClass } from './RemoveClass'
import { useEquityRights, useRegister } from './useEquity'
import { useCompanyOf } from '~/shared/companies/useCompanyOf'
import { useShareClassChanges } from './useEquityRecords'

export function ShareClassScreen() {
  const { t } = useTranslation('equity')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(classQuery(useWorkspaceId(), id))}
      failed={t('class.oneFailed', 'This share class could not be loaded')}
      missing={t('class.missing', 'This share class does not exist, or you do not have access')}
      list={classList}
    >
      {(one) => <ClassPage key={one.id} shareClass={one} />}
    </RecordView>
  )
}

function ClassPage({ shareClass }: { shareClass: ShareClass }) {
  const { t } = useTranslation('equity')
  useCompanyOf(shareClass)
  const { canEdit } = useEquityRights()
  const { classes } = useRegister()
  const { update } = useShareClassChanges()
  const [isRemoving, setRemoving] = useState(false)
  const { id, class_name } = shareClass
  const all = classes.data ?? []
  return (
    <RecordPage
      kind="share_class"
      id={id}
      title={class_name}
      list={classList}
      readPage={() => Promise.resolve({ data: all, totalCount: all.length, totalCountIsExact: true })}
      menu={
        canEdit
          ? [{ label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => setRemoving(true) }]
          : undefined
      }
      details={
        <ClassDetails
          shareClass={shareClass}
          save={canEdit ? (changes) => update.mutateAsync({ ...changes, id }) : undefined}
        />
      }
      firstTab={t('tab.overview', 'Overview')}
    >
      <div className="grid gap-8">
        <ClassBars title={t('shares', 'Shares')} classes={all.filter((one) => one.id === id)} />
        <ClassHolders classId={id} />
        <RecordTimeline kind="share_class" recordId={id} />
      </div>
      {isRemoving && <RemoveClass shareClass={shareClass} onClose={() => setRemoving(false)} />}
    </RecordPage>
  )
}
