/*
 * Lists the apps on offer with a switch for each, and under an app that is off the people who
 * asked for it. The apps and the mutation come from `useAppSwitches`, the requests from a query of
 * their own and the names from the workspace's people. A flip goes straight to `save`, and until
 * it settles the row shows the value that was asked for. Nothing is kept in local state, so
 * afterwards the switch follows the data again.
 */
import { useQuery } from '@tanstack/react-query'
import { LayoutGrid } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { appRequestsQuery } from '~/shared/apps/useAppWaitlist'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Switch } from '~/shared/ui/Switch'
import { useAppSwitches } from './useAppSwitches'

/** Switches whole apps for everybody in the workspace, and says which ones people miss. */
export function AppSwitches() {
  const { t } = useTranslation('ui-settings')
  // Falls back to an empty list while the requests load or if they fail, so the switches can be
  // used without them.
  const { data: requests = [] } = useQuery(appRequestsQuery(useWorkspaceId()))
  const { apps, save } = useAppSwitches()
  const people = useWorkspacePeople()
  // A request can come from someone who is not among the loaded people, for instance while that
  // list is still on its way. The line then speaks of "Somebody".
  const nameOf = (id: string) => people.find((person) => person.id === id)?.name ?? t('navigation.somebody', 'Somebody')
  // `apps` is undefined until the catalogue is there. The return has to stay below the hooks,
  // because they must run in the same order on each render.
  if (!apps) return <Skeleton size="panel" rows={6} />
  return (
    <ul className="pt-2">
      {apps.map(({ id, name, description, icon: Icon = LayoutGrid, isBeta, isOn }) => {
        // Requests count only while the app is off. Once it is on, its list is empty and the amber
        // lines go away even if the requests still exist.
        const asked = isOn ? [] : requests.filter((request) => request.app_id === id)
        // One mutation serves all rows, so `isPending` alone would lock each of them. Comparing
        // `appId` limits the waiting state to the row that was switched, which shows
        // `variables.enabled` in the meantime instead of jumping back to the old value.
        const isChanging = save.isPending && save.variables.appId === id
        return (
          <li key={id} className="flex items-center gap-3 border-b py-3">
            <Icon size={18} className="shrink-0 text-subtle-foreground" aria-hidden />
            <div className="min-w-0 flex-1">
              <Switch
                label={name}
                help={[isBeta && t('navigation.beta', 'Beta'), description].filter(Boolean).join(' · ')}
                value={isChanging ? save.variables.enabled : isOn}
                disabled={isChanging}
                onChange={(enabled) => save.mutate({ appId: id, enabled })}
              />
              {asked.length > 0 && (
                <ul className="mt-1 text-xs text-amber-text">
                  {asked.map(({ id: request, requested_by, user_note }) => (
                    <li key={request} className="wrap-anywhere">
                      {user_note
                        ? t('navigation.askedWhy', '{{name}} asks for it: {{reason}}', {
                            name: nameOf(requested_by),
                            reason: user_note,
                          })
                        : t('navigation.asked', '{{name}} asks for it', { name: nameOf(requested_by) })}
                    </li>
                  ))}
                </ul>
              )}
            </div>
          </li>
        )
      })}
    </ul>
  )
}
