import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { WrittenTime } from '~/modules/chat/messages/chatMessage'
import { Tooltip } from '~/shared/ui/Tooltip'
import { ownTime } from './writtenTimes'

type Props = { text: string; times: WrittenTime[]; zone: string; draw: (text: string) => ReactNode }

/** A text as it was written. Its times tell whoever points at them, or presses them, what they are by the reader's clock. */
export function OwnTimes({ text, times, zone, draw }: Props): ReactNode {
  const { t, i18n } = useTranslation('chat')
  const found = times.find((time) => text.includes(time.text) && ownTime(time, zone, i18n.language, t))
  const own = found && ownTime(found, zone, i18n.language, t)
  if (!found || !own) return draw(text)
  const at = text.indexOf(found.text)
  const others = times.filter((time) => time !== found)
  return (
    <>
      <OwnTimes text={text.slice(0, at)} times={others} zone={zone} draw={draw} />
      <TimestampChip text={found.text} own={own} />
      <OwnTimes text={text.slice(at + found.text.length)} times={others} zone={zone} draw={draw} />
    </>
  )
}

const TimestampChip = ({ text, own }: { text: string; own: string }) => (
  <Tooltip text={own} opensByPress>
    <button
      type="button"
      className="relative rounded-xs text-start underline decoration-subtle-foreground decoration-dotted underline-offset-4"
    >
      {text}
    </button>
  </Tooltip>
)
