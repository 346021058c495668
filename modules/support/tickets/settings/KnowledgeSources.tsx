import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FormSection } from '~/shared/ui/FormSection'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { QueryView } from '~/shared/ui/QueryView'
import { knowledgeSourceFoldersQuery, saveSupportSettings, supportSettingsQuery } from './supportSettings'

/** The folders that can be chosen: those kept out of AI cannot. */
function useKnowledgeSourceFolders() {
  const {
    data: folders,
    isPending: isLoading,
    error,
    refetch,
  } = useQuery(knowledgeSourceFoldersQuery(useWorkspaceId()))
  return { folders, isLoading, error, refetch }
}

/** What drafted answers may build on. */
export function KnowledgeSources() {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { folders, isLoading, refetch } = useKnowledgeSourceFolders()
  const settings = useQuery(supportSettingsQuery(workspaceId))
  const save = useMutation({
    mutationFn: (ids: string[]) => saveSupportSettings(workspaceId, { knowledge_folder_ids: ids }),
    meta: { failureTitle: t('sources.notSaved', 'The folders could not be saved') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['support-settings'] }),
  })
  return (
    <FormSection
      columns={1}
      title={t('draftWithAi', 'Draft with AI')}
      text={t(
        'sources.text',
        'Drafted replies are based on these folders of your knowledge base. Folders kept out of AI are not offered.',
      )}
    >
      <QueryView
        query={{ data: folders, isPending: isLoading, refetch }}
        size="panel"
        errorTitle={t('sources.failed', 'The folders could not be loaded')}
      >
        {(offered) =>
          offered.length > 0 ? (
            <QueryView query={settings} size="panel">
              {({ knowledge_folder_ids }) => (
                <MultiSelect
                  label={t('sources.label', 'Folders')}
                  placeholder={t('sources.none', 'None: only the conversation itself')}
                  options={offered.map(({ id, name, document_count: count }) => ({
                    value: id,
                    label: name,
                    note: t('sources.pages', {
                      count,
                      defaultValue_one: '{{count}} page',
                      defaultValue_other: '{{count}} pages',
                    }),
                  }))}
                  value={save.isPending ? save.variables : knowledge_folder_ids}
                  onChange={(ids) => save.mutate(ids)}
                />
              )}
            </QueryView>
          ) : (
            <p className="text-sm text-muted-foreground">
              {t('sources.nothing', 'Your knowledge base has no folders yet.')}{' '}
              <Link to="/intelligence/kb" className="font-medium text-primary-text">
                {t('sources.open', 'Open Knowledge')}
              </Link>
            </p>
          )
        }
      </QueryView>
    </FormSection>
  )
}
