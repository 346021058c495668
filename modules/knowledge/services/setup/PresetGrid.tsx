import { Check } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Tag } from '~/shared/ui/Tag'
import { folderName, presetName, presets } from './presets'

type Props = { selected: string | undefined; recommended: string; onSelect: (id: string) => void }

/** The kinds of business with their first folders, of which one is chosen. */
export function PresetGrid({ selected, recommended, onSelect }: Props) {
  const { t } = useTranslation('kb')
  return (
    <ul className="grid gap-3 sm:grid-cols-2 lg:grid-cols-3 xl:grid-cols-4">
      {presets.map((preset) => {
        const { id, folders, description } = preset
        const isSelected = id === selected
        return (
          <li key={id} className="flex">
            <button
              type="button"
              aria-pressed={isSelected}
              onClick={() => onSelect(id)}
              className={classes(
                'flex w-full flex-col items-start gap-2 rounded-lg border p-4 text-start transition-colors duration-fast',
                isSelected ? 'border-primary bg-primary-soft' : 'bg-card hover:bg-hover',
              )}
            >
              <span className="flex w-full items-center gap-2 text-sm font-semibold">
                <span className="min-w-0 flex-1 truncate">{presetName(t, preset)}</span>
                {isSelected && <Check size={16} className="shrink-0 text-primary-text" aria-hidden />}
              </span>
              {description ? (
                <span className="text-xs text-muted-foreground">{t(description.key, description.english)}</span>
              ) : (
                <span className="flex flex-wrap gap-1">
                  {folders.slice(0, 3).map((folder) => (
                    <Tag key={folder.key}>{folderName(t, preset, folder)}</Tag>
                  ))}
                </span>
              )}
              {id === recommended && (
                <span className="mt-auto text-xs font-medium text-primary-text">
                  {t('setup.recommended', 'Recommended for your business')}
                </span>
              )}
            </button>
          </li>
        )
      })}
    </ul>
  )
}
