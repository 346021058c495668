/*
 * Shows the email of a profile, or "Unknown" when there is no id, profile or email.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProfile } from '~/packages/core/people/useProfile'

/** Who did something, as far as that is known. */
export function ActorEmail({ id }: { id: string | null }) {
  const { t } = useTranslation('admin')
  const { profile, isLoading } = useProfile(id ?? undefined)
  // Shows nothing while loading, so that "Unknown" does not flash up before the email.
  if (isLoading && id) return null
  return profile?.email ?? <span className="text-muted-foreground">{t('deletedWorkspaces.unknown', 'Unknown')}</span>
}
