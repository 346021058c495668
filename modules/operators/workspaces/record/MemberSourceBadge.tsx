/*
 * Picks one tag that tells how a member joined, by checks in a fixed order in which the first
 * match wins. An invitation comes before single sign-on, then automatic joining, then the name of
 * the app.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tag } from '~/shared/ui/Tag'
import { Tooltip } from '~/shared/ui/Tooltip'

type Props = {
  /** How the membership was made. */
  source?: string | null
  /** The app from which the member came. */
  sourceApp?: string | null
  inviterName?: string | null
  inviterEmail?: string | null
  isInvited?: boolean
}

/** How somebody came into a workspace. */
export function MemberSourceBadge({ source, sourceApp, inviterName, inviterEmail, isInvited = false }: Props) {
  const { t } = useTranslation('admin')
  // An invited person whose source is 'sso' therefore reads Invited. The tooltip needs a name or
  // an email of the inviter; without either the tag stands alone.
  if (isInvited || source === 'invite_link') {
    const badge = (
      <span>
        <Tag>{t('members.invited', 'Invited')}</Tag>
      </span>
    )
    const inviter = inviterName || inviterEmail
    return inviter ? (
      <Tooltip text={t('members.invitedBy', 'Invited by {{name}}', { name: inviter })}>{badge}</Tooltip>
    ) : (
      badge
    )
  }
  if (source === 'sso' || sourceApp?.includes('sso')) return <Tag>{t('members.sso', 'SSO')}</Tag>
  if (['domain', 'domain_join', 'auto'].includes(source ?? '')) return <Tag>{t('members.autoJoin', 'Auto-join')}</Tag>
  // Every other source ends here: a sourceApp of 'portal' is shown as it is, and without one the
  // tag reads Direct.
  return <Tag>{sourceApp || t('members.direct', 'Direct')}</Tag>
}
