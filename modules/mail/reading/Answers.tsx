import { Forward, Reply, Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import type { Message } from '~/modules/mail/services/conversation'
import type { Answering } from './useAnswers'

type Props = {
  message: Message
  answering: Answering
  /** On phones they are always in reach, elsewhere they stand below the text. */
  isFoot?: boolean
}

/** The ways to answer a conversation. */
export function Answers({ message, answering, isFoot = false }: Props) {
  const { t } = useTranslation('comms')
  return (
    <footer
      className={classes(
        'flex shrink-0 items-center gap-2',
        isFoot ? 'border-t p-3 [&>button:not([aria-label])]:flex-1' : 'ps-18 pe-6 pb-6',
      )}
    >
      {answering.canAnswer && (
        <Button variant="primary" size="lg" icon={Reply} onClick={() => answering.reply(message)}>
          {t('reply', 'Reply')}
        </Button>
      )}
      {isFoot && answering.canAnswer && !message.is_outbound && (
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
