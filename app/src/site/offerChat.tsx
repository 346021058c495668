import { createRoot } from 'react-dom/client'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { localText } from '~/packages/db/textStore'
import { localizedPath, partAddress } from '~/modules/site/services/languages'
import { siteSettings } from '~/modules/site/services/siteSettings'
import { Button } from '~/shared/ui/Button'

const answerKey = 'zorvex:site-consent'

/** The chat that companies put on their own websites, with the workspace and the bot of the settings. */
async function openChat(): Promise<void> {
  const { chatWorkspace: workspaceId, chatBot } = siteSettings
  const queue = Object.assign(() => undefined, { q: [['init', { workspaceId, botId: chatBot || undefined }]] })
  Object.assign(window, { aiChat: queue })
  await import('~/app/widget/chatWidget')
}

function ConsentNotice({ onAnswer }: { onAnswer: (isAccepted: boolean) => void }) {
  const { t } = useTranslation('site')
  const { language } = partAddress(location.pathname)
  return (
    <aside
      aria-label={t('consent.label', 'About the chat')}
      className="fixed inset-x-4 bottom-4 z-toast ms-auto max-w-100 rounded-lg border bg-popover p-5 shadow-md"
    >
      <p className="text-lg">
        {t('consent.message', 'To chat with you we keep a name for this browser in it. Is that all right?')}{' '}
        <a href={localizedPath('/security', language)} className="text-primary-text underline">
          {t('consent.privacyLink', 'What else we keep')}
        </a>
      </p>
      <p className="mt-4 flex gap-2">
        <Button size="lg" onClick={() => onAnswer(true)}>
          {t('consent.accept', 'Yes, show the chat')}
        </Button>
        <Button size="lg" variant="ghost" onClick={() => onAnswer(false)}>
          {t('consent.decline', 'No')}
        </Button>
      </p>
    </aside>
  )
}

/** Nothing of the chat is loaded or kept before the visitor has agreed. */
export function offerChat(): void {
  const answer = localText.get(answerKey)
  if (answer === 'yes') void openChat()
  if (answer) return
  const place = document.body.appendChild(document.createElement('div'))
  const root = createRoot(place)
  const take = (isAccepted: boolean) => {
    localText.set(answerKey, isAccepted ? 'yes' : 'no')
    root.unmount()
    place.remove()
    if (isAccepted) void openChat()
  }
  root.render(<ConsentNotice onAnswer={take} />)
}
