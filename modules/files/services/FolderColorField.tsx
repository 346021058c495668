import { folderColorClass, folderColors } from '~/modules/files/services/folders'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

type Props = { value: string | null; onChange: (color: string | null) => void }

/** The colour by which people find a folder. */
export function FolderColorField({ value, onChange }: Props) {
  const { t } = useTranslation('files')
  const names: Record<string, string> = {
    blue: t('color.blue', 'Blue'),
    teal: t('color.teal', 'Teal'),
    green: t('color.green', 'Green'),
    amber: t('color.amber', 'Amber'),
    orange: t('color.orange', 'Orange'),
    red: t('color.red', 'Red'),
    pink: t('color.pink', 'Pink'),
    purple: t('color.purple', 'Purple'),
  }
  return (
    <fieldset>
      <legend className="mb-1.5 text-sm font-medium">{t('colorName', 'Color')}</legend>
      <div className="flex flex-wrap gap-1.5">
        {[null, ...folderColors].map((one) => (
          <button
            key={one ?? 'none'}
            type="button"
            aria-label={one ? names[one] : t('color.none', 'No color')}
            aria-pressed={one === value}
            onClick={() => onChange(one)}
            className={classes(
              'touch-target relative size-7 rounded-full p-1 aria-pressed:ring-2 aria-pressed:ring-ring',
              folderColorClass(one),
            )}
          >
            <span className="block size-full rounded-full bg-current" />
          </button>
        ))}
      </div>
    </fieldset>
  )
}
