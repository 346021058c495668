import { Link } from 'react-router'
import { useFeatures } from '~/shared/nav/featureContext'
import { splitMentions, type Mention } from './mentions'

function MentionLink({ kind, id, label }: Mention) {
  const record = useFeatures().records.find((one) => one.kind === kind)
  if (!record) return <span className="font-medium text-foreground">{label}</span>
  const { icon: Icon, href } = record
  return (
    <Link
      to={href(id)}
      className="mx-0.5 inline-flex h-6 max-w-full items-center gap-1.5 rounded-sm bg-card px-1.5 align-baseline text-[.94em] leading-none font-medium text-foreground ring-1 ring-border hover:ring-input"
    >
      <span className="size-3.5 shrink-0 text-primary-text">{Icon && <Icon size={14} aria-hidden />}</span>
      <span className="truncate leading-normal">{label}</span>
    </Link>
  )
}

/** A text in which records are links. Punctuation stays on the line of the record before it. */
export function MentionText({ text }: { text: string }) {
  const parts = splitMentions(text)
  return parts.map((part, index) => {
    const before = parts[index - 1]
    const isAfterMention = before !== undefined && typeof before !== 'string'
    if (typeof part === 'string') return isAfterMention ? part.replace(/^\p{P}+/u, '') : part
    const next = parts[index + 1]
    const punctuation = typeof next === 'string' ? /^\p{P}+/u.exec(next)?.[0] : undefined
    return (
      // The same record may stand in a text twice.
      <span key={`${index} ${part.id}`} className="inline-block max-w-full whitespace-nowrap">
        <MentionLink {...part} />
        {punctuation}
      </span>
    )
  })
}
