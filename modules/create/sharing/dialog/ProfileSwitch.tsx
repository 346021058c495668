import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Link } from 'react-router'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProfile } from '~/packages/core/people/useProfile'
import { backendClient } from '~/packages/db/backendClient'
import { Switch } from '~/shared/ui/Switch'

type Props = { design: { id: string }; isShown: boolean }

/** Puts a project on the public profile of whoever made it, who alone is asked. */
export function ProfileSwitch({ design: { id }, isShown }: Props) {
  const { t } = useTranslation('sharing')
  const queryClient = useQueryClient()
  const { profile } = useProfile(useUserId())
  const show = useMutation({
    mutationFn: async (p_shown: boolean) => {
      await backendClient.rpc('show_on_profile', { p_project_id: id, p_shown }).throwOnError()
      await queryClient.invalidateQueries({ queryKey: ['project-owner', id] })
    },
    meta: { failureTitle: t('profile.notChanged', 'Your public profile could not be changed') },
  })
  const isOn = show.isPending ? show.variables : isShown
  return (
    <section className="grid gap-1 border-t pt-4">
      <Switch
        label={t('profile.show', 'Show on your public profile')}
        value={isOn}
        disabled={show.isPending}
        onChange={show.mutate}
      />
      {profile && (
        <p className="text-xs text-muted-foreground">
          {profile.is_profile_public ? (
            <a
              href={`/p/by/${profile.username}`}
              target="_blank"
              rel="noopener"
              className="text-primary-text hover:underline"
            >
              {t('profile.see', 'See your profile')}
            </a>
          ) : (
            <>
              {t('profile.isPrivate', 'Nobody outside sees your profile yet.')}{' '}
              <Link to="/settings/profile?tab=public" className="text-primary-text hover:underline">
                {t('profile.open', 'Make it public')}
              </Link>
            </>
          )}
        </p>
      )}
    </section>
  )
}
