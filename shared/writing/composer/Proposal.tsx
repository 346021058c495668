import { RotateCw, Sparkles, Square } from 'lucide-react'
import { useEffect, useMemo, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { textOf } from '~/packages/core/markup/textOf'
import { Button } from '~/shared/ui/Button'
import type { Assistance } from './useAssistance'

/** A proposed text below the one that it is for, to be compared, taken or left. */
export function Proposal({ assistance }: { assistance: Assistance }) {
  const { t } = useTranslation('writing')
  const { proposal, isWriting, again, stop, take, drop } = assistance
  const box = useRef<HTMLElement>(null)
  const isThere = isWriting || proposal !== undefined
  useEffect(() => {
    if (isThere) box.current?.scrollIntoView({ block: 'nearest' })
  }, [isThere, proposal])
  const old = useMemo(() => proposal?.marked && textOf(proposal.marked.html), [proposal])
  if (!isThere) return null
  return (
    <section
      ref={box}
      aria-label={t('composer.ai.proposal', 'Proposal')}
      aria-busy={isWriting}
      className="mt-3 border-s-2 border-purple ps-3"
    >
      <output className="flex min-h-7 items-center gap-1.5 text-xs text-muted-foreground">
        <Sparkles size={14} className="shrink-0 text-purple-text" aria-hidden />
        <span className="min-w-0 flex-1">
          {isWriting
            ? t('composer.ai.writing', 'Writing a proposal…')
            : (proposal?.note ?? t('composer.ai.proposal', 'Proposal'))}
        </span>
        {isWriting && (
          <Button size="xs" variant="soft" icon={Square} loading={false} onClick={stop}>
            {t('composer.ai.stop', 'Stop')}
          </Button>
        )}
      </output>
      {isWriting ? (
        <div aria-hidden className="grid animate-skeleton gap-2.5 py-2">
          <span className="h-2.5 w-full rounded-full bg-muted" />
          <span className="h-2.5 w-4/5 rounded-full bg-muted" />
        </div>
      ) : (
        proposal && (
          <>
            {old && (
              <p className="mb-2 line-clamp-3 text-sm text-subtle-foreground">
                <del>{old}</del>
              </p>
            )}
            {proposal.subject && <p className="mb-1 font-medium">{proposal.subject}</p>}
            <div className="written-text wrap-anywhere" dangerouslySetInnerHTML={{ __html: proposal.html }} />
            <p className="mt-2 flex flex-wrap items-center gap-2">
              <Button size="sm" onClick={take}>
                {t('composer.ai.take', 'Use this')}
              </Button>
              <Button size="sm" variant="ghost" icon={RotateCw} onClick={again}>
                {t('composer.ai.again', 'Another one')}
              </Button>
              <Button size="sm" variant="ghost" onClick={drop}>
                {proposal.choice.mode === 'edit'
                  ? t('composer.ai.keepOld', 'Keep mine')
                  : t('composer.ai.leave', 'No, thanks')}
              </Button>
            </p>
          </>
        )
      )}
    </section>
  )
}
