/*
 * Offers sharing for the open design and sees to it that the stored state is up to date first. A
 * click checks the permission, ends any running interaction, saves if there are changes, and only
 * then opens the dialog. `step` carries this: undefined at rest, 'saving' while the button shows
 * it is busy, 'open' while the dialog is there.
 */
import { Suspense, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { ShareDesignDialog } from '~/modules/create/services/ShareDesignDialog'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { useCanvasEditor } from './CanvasEditorContext'

/** What is shared is what is stored: unsaved changes are saved first, and the dialog opens after them. */
export function ShareButton({ name }: { name: string }) {
  const { t } = useTranslation('sharing')
  const { design, designId, designPermissions, saveDocument } = useCanvasEditor()
  const [step, setStep] = useState<'saving' | 'open'>()

  async function handleSlidesShare(): Promise<void> {
    if (!designPermissions.canShare) {
      return showToast({
        kind: 'error',
        title: t('slidesShell.sharingDisabled', 'Sharing is disabled'),
        text: t('slidesShell.templateNoSharing', 'This template does not allow sharing.'),
      })
    }
    // This goes before the look at `isDirty`, so that a change still under way can be counted as
    // unsaved.
    design.commitInteraction()
    // A design without unsaved changes skips the saving and its message, and the dialog opens
    // directly.
    if (design.persistence.state.get().isDirty) {
      showToast({ kind: 'info', title: t('slidesShell.savingBeforeSharing', 'Saving your design before sharing…') })
      setStep('saving')
      const isSaved = await saveDocument('manual')
      // The top bar says what is the matter.
      if (!isSaved) return setStep(undefined)
    }
    return setStep('open')
  }
  return (
    <>
      <Button variant="primary" loading={step === 'saving'} onClick={() => void handleSlidesShare()}>
        {t('share.button', 'Share')}
      </Button>
      <Suspense>
        {step === 'open' && <ShareDesignDialog design={{ id: designId, name }} onClose={() => setStep(undefined)} />}
      </Suspense>
    </>
  )
}
