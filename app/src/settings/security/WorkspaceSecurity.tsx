/*
 * Gives administrators three views of their workspace: the values for setting up single sign-on,
 * the members who have a second factor, and the devices on which members are signed in. Each
 * section loads its own data, so one that fails or is slow doesn't hold up the others. Where the
 * person has the right to, the second section also offers to remove a member's factor.
 */
import { useQuery } from '@tanstack/react-query'
import { ShieldCheck, ShieldOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceMembers } from '~/packages/core/people/useWorkspaceMembers'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { backendAddress, backendKey } from '~/packages/db/backendSettings'
import { MemberDevices } from '~/shared/devices/MemberDevices'
import { useSecondFactorRemoval } from '~/shared/people/useSecondFactorRemoval'
import { Avatar } from '~/shared/ui/Avatar'
import { FormSection } from '~/shared/ui/FormSection'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { SamlValueField } from './SamlValueField'

/** What administrators know of the sign-ins of their team. */
export function WorkspaceSecurity() {
  const { t } = useTranslation('ui-settings')
  return (
    <>
      <SingleSignOn />
      <MembersWithFactor />
      <FormSection columns={1} title={t('security.memberDevices', 'Where members are signed in')}>
        <div className="max-h-96 overflow-y-auto">
          <MemberDevices />
        </div>
      </FormSection>
    </>
  )
}

/** What the administrator of a company's directory enters there. */
function SingleSignOn() {
  const { t } = useTranslation('ui-settings')
  // The key names no workspace because the request doesn't either: the answer describes the server
  // as a whole.
  const settings = useQuery({
    queryKey: ['sign-in-settings'],
    queryFn: async ({ signal }): Promise<{ saml_enabled?: boolean }> => {
      // A plain fetch that passes on the signal, so the request is cancelled when the query is.
      const answer = await fetch(`${backendAddress}/auth/v1/settings`, { headers: { apikey: backendKey }, signal })
      // fetch resolves on a 404 or 500 too. Without this check the body of an error would be read
      // as settings, and the page would claim that there is no single sign-on.
      if (!answer.ok) throw new Error(`The settings of the sign-in could not be read (${answer.status})`)
      return answer.json()
    },
  })
  // Both values are built on this base: the entity ID ends in /metadata and the reply address in
  // /acs. They appear only if saml_enabled is true; a missing entry counts as off.
  const saml = `${backendAddress}/auth/v1/sso/saml`
  return (
    <FormSection columns={1} title={t('security.saml.title', 'Single sign-on')}>
      <QueryView query={settings} size="inline">
        {({ saml_enabled }) =>
          saml_enabled ? (
            <>
              <SamlValueField label={t('security.saml.entity', 'Entity ID')} value={`${saml}/metadata`} />
              <SamlValueField label={t('security.saml.reply', 'Reply address (ACS)')} value={`${saml}/acs`} />
            </>
          ) : (
            <p className="text-sm text-muted-foreground">
              {t('security.saml.none', 'This server offers no single sign-on.')}
            </p>
          )
        }
      </QueryView>
    </FormSection>
  )
}

/**
 * Joins two answers of the server with the list of members: who has a second factor, and whose
 * factor the current person may remove. Both queries put the workspace in their key, so switching
 * workspaces doesn't show the results of the former one. The key of the second extends that of the
 * first, so invalidating the shorter key reaches both.
 */
function MembersWithFactor() {
  const { t } = useTranslation('ui-settings')
  const workspace = useWorkspaceId()
  const { members } = useWorkspaceMembers()
  // The hook holds the id of the member whose removal is under way, and just that row's button is
  // disabled meanwhile.
  const { label, removing, askToRemove } = useSecondFactorRemoval()
  const protectedOnes = useQuery({
    queryKey: ['members-with-second-factor', workspace],
    queryFn: async () => {
      const { data } = await backendClient.rpc('members_with_second_factor', { workspace }).throwOnError()
      return data
    },
  })
  // An only owner has nobody here who may.
  const { data: removable = [] } = useQuery(
    backendQuery(['members-with-second-factor', workspace, 'removable'], () =>
      backendClient.rpc('second_factors_i_may_remove', { workspace }),
    ),
  )
  return (
    <FormSection columns={1} title={t('security.memberFactors', 'Second step when signing in')}>
      <QueryView query={protectedOnes} size="inline">
        {(ids) => {
          // Ids without a matching member are dropped, so the count agrees with the rows below it.
          // With 5 members and 3 ids of which one is unknown, it reads "2 of 5 members have one".
          // The plural form follows the first number, not the total.
          const known = members.filter((member) => ids.includes(member.user_id))
          return (
            <>
              <p className="text-sm text-muted-foreground">
                {t('security.memberFactorsCount', {
                  count: known.length,
                  total: members.length,
                  defaultValue_one: '{{count}} of {{total}} members has one',
                  defaultValue_other: '{{count}} of {{total}} members have one',
                })}
              </p>
              <ul className="grid max-h-72 gap-2 overflow-y-auto text-sm sm:grid-cols-2">
                {known.map(({ user_id, display_name, avatar_url }) => (
                  <li key={user_id} className="flex items-center gap-2">
                    <Avatar name={display_name} url={avatar_url} size={24} />
                    <span className="min-w-0 truncate">{display_name}</span>
                    <ShieldCheck size={14} className="shrink-0 text-green-text" aria-hidden />
                    {removable.includes(user_id) && (
                      <IconButton
                        icon={ShieldOff}
                        size="sm"
                        label={`${label}: ${display_name}`}
                        disabled={removing === user_id}
                        onClick={() => void askToRemove(user_id, display_name)}
                      />
                    )}
                  </li>
                ))}
              </ul>
            </>
          )
        }}
      </QueryView>
    </FormSection>
  )
}
