/*
 * Lists the ten newest sign-ins of the person, each with its time, device and place. The rows come
 * from latestSignInsQuery, which also returns sessions that have since ended, and QueryView passes
 * them to the list once they are there.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { deviceName, devicePlace } from '~/shared/devices/devices'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { latestSignInsQuery } from './ownDevices'

export function LatestSignIns() {
  const { t, i18n } = useTranslation('ui-settings')
  const latest = useQuery(latestSignInsQuery(useUserId()))
  // Written in the language of the app rather than that of the browser, while the time element
  // keeps the raw timestamp for machines. Empty parts are filtered out before joining, so a device
  // without a known place shows no stray dot.
  const time = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'medium', timeStyle: 'short' })
  return (
    <FormSection columns={1} title={t('security.latest', 'Latest sign-ins')}>
      <QueryView query={latest} size="inline">
        {(all) => (
          <ul className="grid grid-cols-1 gap-2 text-sm">
            {all.map((device) => (
              <li key={device.id} className="flex flex-wrap items-baseline gap-x-3">
                <time dateTime={device.created_at} className="tnum sm:w-44">
                  {time.format(new Date(device.created_at))}
                </time>
                <span className="text-muted-foreground">
                  {[deviceName(device, t), devicePlace(device, i18n.language)].filter(Boolean).join(' · ')}
                </span>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </FormSection>
  )
}
