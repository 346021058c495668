import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Says that a script is being written, until the same toast tells how it went. */
export function startGamifiedToast(id: string): void {
  const title = translations.t('glinto:script.writing', 'Your script is being written')
  showToast({ id, kind: 'info', title, duration: 120_000 })
}

export function failGamifiedToast(id: string, message: string): void {
  showToast({ id, kind: 'error', title: message })
}

type Finish = { id?: string; title?: string; xp?: number; onOpen?: () => void }

/** Ends it with what was earned. Whoever is elsewhere by now can open what was made. */
export function finishGamifiedToast({ id = 'script-gen', title, xp = 5, onOpen }: Finish = {}): void {
  const { t } = translations
  showToast({
    id,
    title: title ?? t('glinto:i18n.scriptReady', 'Script ready!'),
    text: xp > 0 ? t('glinto:gamifiedToast.xpEarned', '+{{count}} XP earned', { count: xp }) : undefined,
    action: onOpen && { label: t('common:open', 'Open'), onClick: onOpen },
    duration: onOpen ? 10_000 : 3000,
  })
}
