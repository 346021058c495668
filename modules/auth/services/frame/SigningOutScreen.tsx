import { LogOut } from 'lucide-react'
import { useTranslation } from 'react-i18next'

/** Between the last page of a person and the first for visitors. */
export function SigningOutScreen() {
  const { t } = useTranslation('common')
  return (
    <output className="flex min-h-dvh items-center justify-center bg-background">
      <span className="flex flex-col items-center gap-4 transition duration-400 ease-out starting:scale-90 starting:opacity-0">
        <LogOut size={32} className="text-subtle-foreground" aria-hidden />
        <span className="text-base text-muted-foreground">{t('buttons.signingOut', 'Signing out...')}</span>
      </span>
    </output>
  )
}
