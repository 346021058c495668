import { Download, History } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AuditList } from '~/shared/activity/AuditList'
import { useFormerPeople } from '~/shared/people/useFormerPeople'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { ListBar } from '~/shared/records/ListBar'
import { useRecordList } from '~/shared/records/useRecordList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Page } from '~/shared/ui/Page'
import { auditFilterOf, auditList } from './auditList'
import { useAuditExport } from './useAuditExport'

/** What happened in the workspace, in all of its parts. */
export function AuditScreen() {
  const { t } = useTranslation('audit')
  const control = useRecordList(auditList)
  const filter = auditFilterOf(control.state)
  const people = [...useWorkspacePeople(), ...useFormerPeople(true)]
  const exported = useAuditExport(filter)
  return (
    <Page
      title={t('title', 'Audit trail')}
      ground="sheet"
      scrolls={false}
      actions={
        <IconButton
          icon={Download}
          label={t('common:exportCsv', 'Export CSV')}
          loading={exported.isPending}
          onClick={() => exported.mutate()}
        />
      }
    >
      <ListBar
        control={control}
        searchLabel={t('search', 'Search activity')}
        options={{ person: people.map(({ id, name }) => ({ value: id, label: name })) }}
      />
      <AuditList
        filter={filter}
        noMatch={
          control.isNarrowed && (
            <EmptyState
              icon={History}
              title={t('noMatch', 'Nothing matches')}
              actions={<Button onClick={control.clear}>{t('common:clearFilters', 'Clear filters')}</Button>}
            />
          )
        }
      />
    </Page>
  )
}
