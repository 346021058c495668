import { useQuery } from '@tanstack/react-query'
import { AudioLines, BookOpenText, FileText, Lock } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { passageQuery, withPassage } from '~/shared/reading/passages'
import { notesAddress } from '~/modules/meetings/services/recordingAddress'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { HoverCard } from '~/shared/ui/HoverCard'
import { sourceDisplayInfo, type SourceGroup } from './sources'

/** Opens a document at the passage that was found. */
export const passageAddress = ({ sourceUrl, documentId, passages: [best] }: SourceGroup): string =>
  withPassage(sourceUrl, documentId, best?.place ?? 1)

const kindOf = (fileName: string) => /\.([a-z0-9]{1,5})$/i.exec(fileName)?.[1]?.toUpperCase()

function Passage({ group }: { group: SourceGroup }) {
  const { t } = useTranslation('brain')
  const { data, isPending } = useQuery(passageQuery(group.documentId, group.passages[0]?.place ?? 1))
  return (
    <>
      <p className="mb-1 font-medium wrap-anywhere">{group.fileName}</p>
      <p className="line-clamp-6 whitespace-pre-line text-muted-foreground">
        {isPending ? '…' : (data?.[0]?.body ?? t('passageGone', 'This passage has been changed since.'))}
      </p>
    </>
  )
}

/** A link to a source, which shows its passage on hover. */
export function SourceLink({
  group,
  className,
  children,
}: {
  group: SourceGroup
  className: string
  children: ReactNode
}) {
  return (
    <HoverCard
      trigger={
        <Link to={passageAddress(group)} className={className}>
          {children}
        </Link>
      }
    >
      <Passage group={group} />
    </HoverCard>
  )
}

type Props = {
  /** Those first that the answer names. */
  sources: SourceGroup[]
}

const mostNearest = 3

/** What an answer was written from: the documents that it names, and the others folded. */
export function AnswerSources({ sources }: Props) {
  const { t } = useTranslation('brain')
  const [isOpen, setOpen] = useState(false)
  const cited = sources.filter((group) => group.cited)
  const first = cited.length > 0 ? cited : sources.slice(0, mostNearest)
  const more = sources.length - first.length
  if (sources.length === 0) return null
  return (
    <section aria-label={t('sources', 'Sources')} className="grid grid-cols-1 gap-1.5">
      <h3 className="text-xs font-medium text-muted-foreground">
        {cited.length > 0 ? t('sources', 'Sources') : t('nearest', 'Closest documents')}
      </h3>
      <ul className="flex flex-wrap gap-1.5">
        {(isOpen ? sources : first).map((group, index) => {
          const { displayName, isKnowledgePage } = sourceDisplayInfo(
            group.fileName,
            group.sourceUrl,
            group.passages[0]?.entityId,
            index,
          )
          const isRecording = group.sourceUrl.startsWith(notesAddress)
          const Icon = isKnowledgePage ? BookOpenText : isRecording ? AudioLines : FileText
          return (
            <li key={group.documentId} className="max-w-full min-w-0">
              {group.passages[0]?.isClosed ? (
                <span className="flex h-7 items-center gap-1.5 rounded-md border border-dashed px-2 text-sm text-muted-foreground">
                  <Lock size={14} aria-hidden />
                  {t('closedSource', 'A document that is closed to you')}
                </span>
              ) : (
                <SourceLink
                  group={group}
                  className="flex h-7 items-center gap-1.5 rounded-md border bg-card px-2 text-sm hover:bg-hover"
                >
                  {group.cited ? (
                    <span className="tnum text-xs font-medium text-primary-text">{index + 1}</span>
                  ) : (
                    <Icon size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
                  )}
                  <span className="min-w-0 truncate">{displayName}</span>
                  <span className="shrink-0 text-xs text-muted-foreground">
                    {isKnowledgePage
                      ? t('page', 'Page')
                      : isRecording
                        ? t('recording', 'Recording')
                        : kindOf(group.fileName)}
                  </span>
                </SourceLink>
              )}
            </li>
          )
        })}
        {more > 0 && (
          <li>
            <Button size="sm" variant="ghost" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
              {isOpen ? t('fewer', 'Show fewer') : t('more', '{{count}} more', { count: more })}
            </Button>
          </li>
        )}
      </ul>
    </section>
  )
}
