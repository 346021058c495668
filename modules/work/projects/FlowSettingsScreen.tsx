import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { PipelineSettingsView } from './PipelineSettingsView'
import { ProjectFieldsEditor } from './ProjectFieldsEditor'

/** How a workspace works with tasks. */
export function FlowSettingsScreen() {
  const { t } = useTranslation('work')
  const { isAdmin } = useUserRole()
  const { settings, save } = useWorkspaceSettings(undefined, t('taskUrgency.updateFailed', 'Failed to update setting'))
  const workspaceId = useWorkspaceId()
  const change = (key: string, isOn: boolean, title: string) =>
    save.mutate({ [key]: isOn }, { onSuccess: () => showToast({ title }) })
  return (
    <Page title={t('settings.title', 'Projects and Tasks')} width="form">
      <FormSection
        columns={1}
        title={t('settings.workflows', 'Workflows')}
        text={t('settings.workflowsText', 'The statuses that tasks go through. Each project uses one workflow')}
      >
        <PipelineSettingsView canEdit={isAdmin} />
      </FormSection>
      <FormSection
        columns={1}
        title={t('settings.fields', 'Project Fields')}
        text={t('settings.fieldsText', 'What a project records about its tasks, besides the usual')}
      >
        <ProjectFieldsEditor canEdit={isAdmin} />
      </FormSection>
      <FeatureParts place="work settings" recordId={workspaceId} />
      <FormSection columns={1} title={t('settings.rules', 'For everyone')}>
        <Switch
          disabled={!isAdmin}
          label={t('settings.urgency', 'Color due dates by urgency')}
          value={settings.task_urgency_alerts_enabled !== false}
          onChange={(isOn) =>
            change(
              'task_urgency_alerts_enabled',
              isOn,
              isOn
                ? t('taskUrgency.enabled', 'Time-based urgency alerts enabled')
                : t('taskUrgency.disabled', 'Time-based urgency alerts disabled'),
            )
          }
        />
        <Switch
          disabled={!isAdmin}
          label={t('settings.private', 'Allow private projects')}
          help={t('settings.privateHelp', 'Projects that are private already stay so')}
          value={settings.allow_private_projects !== false}
          onChange={(isOn) =>
            change(
              'allow_private_projects',
              isOn,
              isOn
                ? t('projectSharing.enabled', 'Private projects enabled')
                : t('projectSharing.disabled', 'Private projects disabled'),
            )
          }
        />
      </FormSection>
    </Page>
  )
}
