import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import type { DocumentRecords } from '~/shared/documents/documentValues'
import { DocumentPreview } from '~/shared/documents/DocumentPreview'
import { drawDocument } from '~/shared/documents/drawDocument'
import { filterTemplateSetsByStyle } from '~/shared/documents/templateSets'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { WhenSeen } from '~/shared/ui/WhenSeen'

const templateStyleFilters = [
  { value: 'all', emoji: '✨', label: text('ui-settings:styles.all', 'All Styles') },
  { value: 'trendy', emoji: '🔥', label: text('ui-settings:styles.trendy', 'Trendy') },
  { value: 'modern', emoji: '⚡', label: text('ui-settings:styles.modern', 'Modern') },
  { value: 'tech', emoji: '💻', label: text('ui-settings:styles.tech', 'Tech') },
  { value: 'classic', emoji: '🏛️', label: text('ui-settings:styles.classic', 'Classic') },
  { value: 'other', emoji: '🎨', label: text('ui-settings:styles.other', 'Other') },
]

type Props = {
  current: string
  records: DocumentRecords
  /** How many built-in templates the workspace has. */
  systemCount: number
  isBusy: boolean
  onChoose: (id: string) => void
  onClose: () => void
}

/** The latest invoice in every style. */
export function StyleDialog({ current, records, systemCount, isBusy, onChoose, onClose }: Props) {
  const { t } = useTranslation('ui-settings')
  const [filter, setFilter] = useState('all')
  const [chosen, setChosen] = useState(current)
  const sets = filterTemplateSetsByStyle(filter)
  return (
    <Dialog
      size="lg"
      title={t('documents.changeStyle', 'Change style')}
      text={
        systemCount > 0
          ? t(
              'documents.replaces',
              '{{count}} system templates will be replaced. Templates that you made yourselves stay.',
              { count: systemCount },
            )
          : t('documents.creates', 'You get a template for every kind of document.')
      }
      action={{
        label: t('documents.changeStyle', 'Change style'),
        disabled: chosen === current,
        loading: isBusy,
        onClick: () => onChoose(chosen),
      }}
      onClose={onClose}
    >
      <fieldset aria-label={t('styles.filter', 'Kind of style')} className="mb-4 flex flex-wrap gap-1.5">
        {templateStyleFilters.map(({ value, emoji, label }) => (
          <Button
            key={value}
            size="sm"
            variant={filter === value ? 'soft' : 'ghost'}
            aria-pressed={filter === value}
            onClick={() => setFilter(value)}
          >
            <span aria-hidden>{emoji}</span> {t(label.key, label.english)}
          </Button>
        ))}
      </fieldset>
      {/* The dialog keeps its size while people filter. */}
      <div className="min-h-[50dvh]">
        {sets.length === 0 && (
          <EmptyState
            size="panel"
            title={t('styles.none', 'No styles match')}
            actions={<Button onClick={() => setFilter('all')}>{t('styles.showAll', 'Show all styles')}</Button>}
          />
        )}
        <ul className="grid grid-cols-2 gap-4 sm:grid-cols-3">
          {sets.map((set) => (
            <li key={set.id} className="relative">
              <WhenSeen
                className={classes(
                  'aspect-[1/1.414] overflow-hidden rounded-md border bg-card',
                  chosen === set.id && 'ring-2 ring-primary',
                )}
              >
                {() => (
                  <DocumentPreview
                    isThumbnail
                    title={t('sales:documentPreview', 'Document preview')}
                    markup={drawDocument({ ...records, styleId: set.id })}
                  />
                )}
              </WhenSeen>
              <button
                type="button"
                aria-pressed={chosen === set.id}
                onClick={() => setChosen(set.id)}
                className="mt-2 block w-full rounded-md text-start after:absolute after:inset-0"
              >
                <span className="block text-sm font-medium">{t(set.title.key, set.title.english)}</span>
                <span className="line-clamp-2 text-xs text-muted-foreground">
                  {t(set.description.key, set.description.english)}
                </span>
              </button>
            </li>
          ))}
        </ul>
      </div>
    </Dialog>
  )
}
