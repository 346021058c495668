import { ChevronDown, ChevronLeft, ChevronUp } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link, useNavigate } from 'react-router'
import { IconButton } from '~/shared/ui/IconButton'
import { useShortcut } from '~/shared/ui/useShortcut'
import type { RecordList } from './recordList'
import { returning } from './useScrollMemory'
import { useSteps, type ReadPage } from './useSteps'

type Props = { list: RecordList; id: string; readPage: ReadPage }

/** Back to the list as it was, and "3 of 42" with the way to the records before and after. */
export function RecordSteps({ list, id, readPage }: Props) {
  const { t, i18n } = useTranslation()
  const navigate = useNavigate()
  const { back, position, total, previous, next } = useSteps(list, id, readPage)
  useShortcut('J', () => next?.())
  useShortcut('K', () => previous?.())
  useShortcut('Escape', () => void navigate(back, { state: returning }))
  const write = (number: number) => number.toLocaleString(i18n.language)
  return (
    <>
      <Link
        to={back}
        state={returning}
        className="touch-target relative -ms-1 flex items-center gap-1 rounded-xs hover:text-foreground"
      >
        <ChevronLeft size={14} aria-hidden />
        {t(list.name.key, list.name.english)}
      </Link>
      <span className="flex-1" />
      {position !== undefined && (
        <span className="hidden items-center gap-1.5 md:flex">
          {total !== undefined && (
            <span className="tnum text-xs text-subtle-foreground">
              {t('common:positionOf', '{{position}} of {{total}}', { position: write(position), total: write(total) })}
            </span>
          )}
          <IconButton
            icon={ChevronUp}
            size="sm"
            label={t('common:previous', 'Previous')}
            shortcut="K"
            disabled={!previous}
            onClick={previous}
          />
          <IconButton
            icon={ChevronDown}
            size="sm"
            label={t('common:next', 'Next')}
            shortcut="J"
            disabled={!next}
            onClick={next}
          />
        </span>
      )}
    </>
  )
}
