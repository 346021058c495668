import { translations } from '~/packages/core/translations'
import { showToast, type Toast } from '~/shared/ui/showToast'

/** Says that a script is being written, until the same toast tells how it went. */
export function startGamifiedToast(id: string, onCancel: () => void): void {
  const title = translations.t('glinto:script.writing', 'Your script is being written')
  const action = { label: translations.t('common:cancel', 'Cancel'), onClick: onCancel }
  showToast({ id, kind: 'info', title, action, duration: 180_000 })
}

export function failGamifiedToast(id: string, message: string): void {
  showToast({ id, kind: 'error', title: message })
}

type Finish = { id?: string; title?: string; xp?: number; action?: Toast['action'] }

/** Ends it with what was earned. What was made can be taken back, or opened by whoever is elsewhere by now. */
export function finishGamifiedToast({ id = 'script-gen', title, xp = 5, action }: Finish = {}): void {
  const { t } = translations
  showToast({
    id,
    title: title ?? t('glinto:i18n.scriptReady', 'Script ready!'),
    text: xp > 0 ? t('glinto:gamifiedToast.xpEarned', '+{{count}} XP earned', { count: xp }) : undefined,
    action,
    duration: action ? 10_000 : 3000,
  })
}

/** Says that a film is there. */
export function finishVideoToast(id = 'video-process', title?: string): void {
  const { t } = translations
  showToast({
    id,
    title: title ?? t('glinto:preview.videoReady', 'Video ready!'),
    text: t('glinto:gamifiedToast.readyToShare', 'Ready to share or save'),
    duration: 3000,
  })
}
