/*
 * Shows a new person's first password with a button to copy it, until the reader confirms with
 * Done. It neither fetches nor stores the password; it only displays what the parent holds.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { CopyField } from '~/shared/sharing/CopyField'
import { Button } from '~/shared/ui/Button'

/**
 * The parent has to drop the password in onDone, as that is what takes it off the page. InviteForm
 * does so by clearing the state that it renders this from, after which the password can't be shown
 * again.
 */
type Props = { email: string; password: string; onDone: () => void }

/** The password that somebody has to be told: it stands here once, and in no mail. */
export function FirstPassword({ email, password, onDone }: Props) {
  const { t } = useTranslation('ui-settings')
  return (
    <section
      aria-label={t('team.invite.password', 'First password')}
      className="grid justify-items-start gap-3 rounded-lg bg-amber-soft p-4 text-sm"
    >
      <p>
        <strong className="font-semibold">
          {t('team.invite.passwordOf', 'First password for {{email}}', { email })}
        </strong>
        <br />
        {t(
          'team.invite.passwordText',
          'Tell them yourself: it is in no email, and you can’t see it again. They choose their own when they first sign in.',
        )}
      </p>
      <div className="w-full">
        <CopyField
          label={t('team.invite.password', 'First password')}
          value={password}
          action={t('common:copy', 'Copy')}
        />
      </div>
      <Button size="sm" variant="soft" onClick={onDone}>
        {t('common:done', 'Done')}
      </Button>
    </section>
  )
}
