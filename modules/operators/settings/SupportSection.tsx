/*
 * Lets an operator pick the workspace that receives reports and questions. The setting stores just
 * an id, so a second query finds the name to show for it. Choosing or clearing saves at once.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { findWorkspaces, workspaceNamesQuery } from '~/modules/operators/services/findWorkspaces'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { FormSection } from '~/shared/ui/FormSection'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { saveSupportWorkspace, settingQuery } from './settingsData'

/** Who answers what people report and ask about the product. */
export function SupportSection() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const setting = useQuery(settingQuery('support_workspace'))
  const save = useMutation({
    mutationFn: saveSupportWorkspace,
    meta: { failureTitle: t('support.failed', 'The workspace for support could not be changed') },
    // The two keys share no beginning, so each has to be named for both caches to be read again.
    onSettled: () =>
      Promise.all(
        [['platform-setting', 'support_workspace'], ['support-workspace']].map((queryKey) =>
          queryClient.invalidateQueries({ queryKey }),
        ),
      ),
  })
  // While saving, the new choice is shown ahead of the stored one. Clearing sends null, which
  // becomes an empty text here: the name query then stays off and the picker shows nothing chosen.
  // An id whose name is not known yet shows as "…".
  const id = save.isPending ? (save.variables ?? '') : jsonText(jsonObject(setting.data ?? undefined).workspace_id)
  const { data: names = [] } = useQuery({ ...workspaceNamesQuery([id]), enabled: id !== '' })
  return (
    <FormSection columns={1} title={t('support.title', 'Support')}>
      <RecordPicker
        label={t('support.workspace', 'Reports and questions about the product go to')}
        help={t(
          'support.help',
          'They become tickets there. Without one, they stay in the workspace of the person who asks',
        )}
        find={findWorkspaces}
        value={id ? { value: id, label: names.find((one) => one.id === id)?.name ?? '…' } : null}
        onChange={(chosen) => save.mutate(chosen?.value ?? null)}
      />
    </FormSection>
  )
}
