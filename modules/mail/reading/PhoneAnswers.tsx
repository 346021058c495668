import { Forward, Reply, Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import type { Message } from '~/modules/mail/services/conversation'
import type { Answering } from './useAnswers'

/** On phones the ways to answer are always in reach. */
export function PhoneAnswers({ message, answering }: { message: Message; answering: Answering }) {
  const { t } = useTranslation('comms')
  return (
    <footer className="flex shrink-0 items-center gap-2 border-t p-3 [&>button:not([aria-label])]:flex-1">
      {answering.canAnswer && (
        <Button variant="primary" size="lg" icon={Reply} onClick={() => answering.reply(message)}>
          {t('reply', 'Reply')}
        </Button>
      )}
      {answering.canAnswer && !message.is_outbound && (
        <span className="contents [&_svg]:text-purple-text">
          <IconButton
            icon={Sparkles}
            size="lg"
            variant="secondary"
            label={t('draftReply', 'Draft a reply')}
            onClick={() => answering.draftReply(message)}
          />
        </span>
      )}
      <Button size="lg" icon={Forward} onClick={() => answering.forward(message)}>
        {t('forward', 'Forward')}
      </Button>
    </footer>
  )
}
