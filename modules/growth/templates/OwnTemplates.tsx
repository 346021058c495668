import { useQuery } from '@tanstack/react-query'
import { LayoutTemplate } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { TemplateList } from '~/shared/documents/TemplateList'
import { templatesQuery } from '~/shared/documents/templatesData'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'

type Props = Pick<ComponentProps<typeof TemplateList>, 'workspace' | 'records'> & { newTemplate: ReactNode }

/** The templates of the workspace, drafts among them, the ones changed last first. */
export function OwnTemplates({ workspace, records, newTemplate }: Props) {
  const { t } = useTranslation('proposals')
  return (
    <QueryView
      query={useQuery(templatesQuery(workspace.id))}
      size="panel"
      errorTitle={t('templatesFailed', 'The templates could not be loaded')}
      empty={
        <EmptyState
          icon={LayoutTemplate}
          title={t('noTemplates', 'No templates yet')}
          text={t('noTemplatesText', 'Add a set, or write one of your own')}
          actions={newTemplate}
        />
      }
    >
      {(rows) => (
        <TemplateList
          rows={rows.toSorted((one, other) => other.updated_at.localeCompare(one.updated_at))}
          workspace={workspace}
          records={records}
          startsAs="draft"
        />
      )}
    </QueryView>
  )
}
