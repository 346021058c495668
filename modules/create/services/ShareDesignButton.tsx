import { Suspense, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Button } from '~/shared/ui/Button'

const ShareDesignDialog = lazyPart(() => import('./ShareDesignDialog').then((file) => file.ShareDesignDialog))

/** The main button of an editor. */
export function ShareDesignButton({ design }: { design: { id: string; name: string } }) {
  const { t } = useTranslation('sharing')
  const [isOpen, setOpen] = useState(false)
  return (
    <>
      <Button variant="primary" onClick={() => setOpen(true)}>
        {t('share.button', 'Share')}
      </Button>
      <Suspense>{isOpen && <ShareDesignDialog design={design} onClose={() => setOpen(false)} />}</Suspense>
    </>
  )
}
