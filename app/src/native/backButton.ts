import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { hasOpenWork, saveOpenWork } from '~/packages/core/boot/openWork'
import { latestToClose } from '~/packages/core/boot/useBackCloses'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

const overlays = ['dialog', 'alertdialog', 'menu', 'listbox']
  .map((role) => `[role="${role}"][data-state="open"]`)
  .join()

let isSaving = false

/** Closes what lies over the page, or saves an open editor before it is left. False where neither is there. */
export function handleBackButton(): boolean {
  if (document.querySelector(overlays)) {
    const target = document.activeElement ?? document.body
    target.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }))
    return true
  }
  const close = latestToClose()
  if (close) {
    close()
    return true
  }
  if (!hasOpenWork()) return false
  if (!isSaving) void saveAndLeave()
  return true
}

async function saveAndLeave(): Promise<void> {
  isSaving = true
  try {
    await saveOpenWork()
  } catch {
    const { t } = translations
    return showToast({
      kind: 'error',
      title: t('common:update.notSaved', 'Your work could not be saved'),
      text: t('common:phone.stay', 'The page stays open, so that nothing is lost.'),
    })
  } finally {
    isSaving = false
  }
  // The router counts its pages.
  if (Number(history.state?.idx) > 0) history.back()
  else await nativePlugin<{ exitApp: () => Promise<void> }>('App')?.exitApp()
}
