import { SlidersHorizontal } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Popover } from '~/shared/ui/Popover'

/** "Display", at the end of the row above a list: how it shows what is in it. */
export function DisplayMenu({ children }: { children: ReactNode }) {
  const { t } = useTranslation('common')
  return (
    <Popover
      align="end"
      label={t('display', 'Display')}
      trigger={
        <Button variant="ghost" size="sm" icon={SlidersHorizontal}>
          {t('display', 'Display')}
        </Button>
      }
    >
      {children}
    </Popover>
  )
}
