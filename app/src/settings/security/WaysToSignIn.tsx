/*
 * Shows the ways in which the person can sign in: a password if they have one, the mailed link,
 * and the outside providers on their account. Whether there is a password has to be asked of the
 * server, and the whole list waits for that answer; the providers come with the user object.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { backendClient } from '~/packages/db/backendClient'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { providerNames } from './ChangePasswordCard'

/** By what the person can sign in today. A mailed link works for every account. */
export function WaysToSignIn() {
  const { t } = useTranslation('ui-settings')
  const { user } = useAuthUser()
  const hasPassword = useQuery({
    queryKey: ['has-password', user?.id],
    queryFn: async () => (await backendClient.rpc('current_user_has_password').throwOnError()).data,
  })
  // Accounts without the entry count as having no providers. "email" is left out when drawing, as
  // the mailed link has its own line: ["email", "google"] with a password gives Password, Link by
  // email, Google.
  const providers: string[] = user?.app_metadata.providers ?? []
  return (
    <FormSection columns={1} title={t('security.ways', 'Ways to sign in')} text={user?.email}>
      <QueryView query={hasPassword} size="inline">
        {(isSet) => (
          <ul className="grid grid-cols-1 gap-1 text-sm">
            {isSet && <li>{t('security.byPassword', 'Password')}</li>}
            <li>{t('security.byMail', 'Link by email')}</li>
            {providers
              .filter((provider) => provider !== 'email')
              .map((provider) => (
                <li key={provider}>{providerNames[provider] ?? provider}</li>
              ))}
          </ul>
        )}
      </QueryView>
    </FormSection>
  )
}
