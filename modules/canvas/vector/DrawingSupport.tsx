import { ChevronDown, ChevronRight, CircleAlert, CircleCheck, CircleHelp, CircleX } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { Skeleton } from '~/shared/ui/Skeleton'
import { type FeatureGroup, type FeatureStatus, testDrawing } from './drawingSupport'

const icons = {
  working: { Icon: CircleCheck, look: 'text-green-text' },
  partial: { Icon: CircleAlert, look: 'text-amber-text' },
  broken: { Icon: CircleX, look: 'text-red-text' },
  untested: { Icon: CircleHelp, look: 'text-muted-foreground' },
}

function FeatureStatusIcon({ status }: { status: FeatureStatus }) {
  const { t } = useTranslation('editor')
  const { Icon, look } = icons[status]
  const words = {
    working: t('support.working', 'Works'),
    partial: t('support.partial', 'Works in part'),
    broken: t('support.broken', 'Doesn’t work'),
    untested: t('support.untested', 'Not tested'),
  }
  return <Icon size={14} className={classes('shrink-0', look)} aria-label={words[status]} />
}

function FeatureRows({ name, features }: FeatureGroup) {
  const { t } = useTranslation('editor')
  const count = features.filter(({ status }) => status === 'working').length
  const isWhole = count === features.length
  const [isOpen, setOpen] = useState(!isWhole)
  const Chevron = isOpen ? ChevronDown : ChevronRight
  return (
    <li className="border-b py-1 last:border-0">
      <button
        type="button"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
        className="flex h-9 w-full items-center gap-2 rounded-md px-1 text-start text-sm font-medium hover:bg-hover"
      >
        <Chevron size={14} className="text-muted-foreground" aria-hidden />
        <span className="flex-1">{t(name.key, name.english)}</span>
        <span
          className={classes(
            'tnum rounded-full px-2 py-0.5 text-xs',
            isWhole ? 'bg-green-soft text-green-text' : 'bg-amber-soft text-amber-text',
          )}
        >
          {`${count}/${features.length}`}
        </span>
      </button>
      {isOpen && (
        <ul className="pb-1">
          {features.map(({ name: feature, status, details }) => (
            <li
              key={feature.key}
              className={classes(
                'flex items-center gap-2 rounded-md py-1.5 ps-7 pe-2 text-sm',
                status === 'broken' && 'bg-red-soft text-red-text',
              )}
            >
              <FeatureStatusIcon status={status} />
              <span className="shrink-0">{t(feature.key, feature.english)}</span>
              <span title={details} className="min-w-0 flex-1 truncate text-end text-xs text-muted-foreground">
                {details}
              </span>
            </li>
          ))}
        </ul>
      )}
    </li>
  )
}

/** What of the drawing of an open canvas works in this browser. */
export function DrawingSupport({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const [groups, setGroups] = useState<FeatureGroup[]>()
  useEffect(() => {
    let isOver = false
    void testDrawing().then((found) => isOver || setGroups(found))
    return () => {
      isOver = true
    }
  }, [])
  return (
    <Dialog size="sm" title={t('support.title', 'Drawing support')} onClose={onClose}>
      {groups ? (
        <ul>
          {groups.map((group) => (
            <FeatureRows key={group.name.key} {...group} />
          ))}
        </ul>
      ) : (
        <Skeleton rows={3} size="panel" />
      )}
    </Dialog>
  )
}
