import type { ComponentProps } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Sheet } from '~/shared/ui/Sheet'
import { WhoAdds } from './WhoAdds'

/** Asks a guest who they are, over what they have just written. */
export function WhoAddsSheet({ onClose, ...who }: ComponentProps<typeof WhoAdds> & { onClose: () => void }) {
  const { t } = useTranslation('social')
  return (
    <Sheet side="bottom" title={t('whoAreYou', 'Who are you?')} onClose={onClose}>
      <WhoAdds {...who} />
    </Sheet>
  )
}
