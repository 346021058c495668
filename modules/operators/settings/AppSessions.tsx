/*
 * Reports the console itself as a running application when the section mounts, then lists what has
 * reported in. The list loads on its own at the same time and is read again once the report is
 * through, so the console's own line is up to date without a reload.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { FormSection } from '~/shared/ui/FormSection'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { appSessionsQuery, registerAppInstance } from './noticesData'

/** Which companion applications reported in, and when. The console does so itself as often as somebody looks here. */
export function AppSessions() {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // The query client stays the same between renders, so this runs on mounting and not on each
  // render. A refused report resolves with success false and does not reject, so the list is read
  // again in that case too.
  useEffect(() => {
    void registerAppInstance({ appId: 'console' }).then(() => queryClient.invalidateQueries(appSessionsQuery))
  }, [queryClient])
  // Address and version are joined after empty ones are dropped, so no separator is left hanging
  // when one is missing.
  return (
    <FormSection columns={1} title={t('sessions.title', 'Companion applications')}>
      <QueryView query={useQuery(appSessionsQuery)} size="panel">
        {(sessions) => (
          <ul className="text-sm">
            {sessions.map(({ id, app_id, instance_url, last_active_at, session_metadata }) => (
              <li key={id} className="flex min-h-11 items-center gap-3 border-b last:border-0">
                <span className="min-w-0 flex-1">
                  <span className="block truncate font-medium">{app_id}</span>
                  <span className="block truncate text-xs text-muted-foreground">
                    {[instance_url, jsonText(jsonObject(session_metadata).sdk_version)].filter(Boolean).join(' · ')}
                  </span>
                </span>
                <span className="text-xs text-subtle-foreground">
                  <Moment value={last_active_at} />
                </span>
              </li>
            ))}
            {sessions.length === 0 && <li className="text-muted-foreground">{t('sessions.none', 'None yet')}</li>}
          </ul>
        )}
      </QueryView>
    </FormSection>
  )
}
