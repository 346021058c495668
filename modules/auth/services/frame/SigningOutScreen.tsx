/*
 * Fills the screen with a notice that fades and grows in while a sign-out is under way. It only
 * displays and does not sign anybody out itself.
 */
import { LogOut } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Progress } from '~/shared/ui/Progress'

/** Between the last page of a person and the first for visitors. */
export function SigningOutScreen() {
  const { t } = useTranslation('common')
  const words = t('i18n.signingYouOut', 'Signing you out…')
  // An output element is a polite live region, which lets screen readers announce the words
  // without moving the focus.
  return (
    <output className="flex min-h-dvh items-center justify-center bg-background">
      <span className="flex flex-col items-center gap-4 transition duration-400 ease-out starting:scale-90 starting:opacity-0">
        <LogOut size={32} className="text-subtle-foreground" aria-hidden />
        <span className="flex items-center gap-2 text-base text-muted-foreground">
          <Progress variant="ring" label={words} />
          {words}
        </span>
      </span>
    </output>
  )
}
