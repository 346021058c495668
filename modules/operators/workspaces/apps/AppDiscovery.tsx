/*
 * Lets an operator set who in a workspace is told about apps that are switched off there. The
 * stored value is read from the settings in the workspace record, and a choice is saved at once
 * through useSettingChange, without a save button.
 */
import { useQuery } from '@tanstack/react-query'
import { useSettingChange } from '~/modules/operators/workspaces/record/useSettingChange'
import { workspaceRecordQuery } from '~/modules/operators/workspaces/workspacesData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { Select } from '~/shared/ui/Select'

/** Who in a workspace hears of apps that it does not have. */
export function AppDiscovery({ workspaceId, isBusy }: { workspaceId: string; isBusy: boolean }) {
  const { t } = useTranslation('admin')
  const { data: workspace } = useQuery(workspaceRecordQuery(workspaceId))
  const { change, waiting } = useSettingChange(workspaceId, 'app_discovery_visibility', {
    failed: t('discovery.failed', 'Failed to update discovery setting'),
    done: () => t('discovery.saved', 'App discovery setting updated'),
  })
  // The settings are loose JSON, so they are narrowed to an object and then to text before use.
  const stored = jsonText(jsonObject(workspace?.settings).app_discovery_visibility)
  // A choice under way is shown ahead of the stored one: with "admins" stored and "nobody" just
  // picked, the field reads "nobody" and stays locked until waiting is undefined again. Without a
  // stored value it shows "everyone".
  return (
    <div className="mb-6 sm:w-72">
      <Select
        label={t('discovery.label', 'Who finds apps that are off')}
        options={[
          { value: 'everyone', label: t('discovery.everyone', 'Everyone') },
          { value: 'admins', label: t('discovery.admins', 'Administrators') },
          { value: 'nobody', label: t('discovery.nobody', 'Nobody') },
        ]}
        value={String(waiting ?? (stored || 'everyone'))}
        disabled={!workspace || isBusy || waiting !== undefined}
        onChange={change}
      />
    </div>
  )
}
