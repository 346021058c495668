import { Check, ImageOff } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { chooseFiles } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'

type Props = { names: string[]; onDone: (found: Map<string, File>) => void }

const accept = 'image/*,.pdf'

/** Names the pictures that lie beside a layout, and takes them. */
export function MissingPictures({ names, onDone }: Props) {
  const { t } = useTranslation('projects')
  const [found, setFound] = useState(new Map<string, File>())
  const take = (wanted: string) => (files: File[]) => {
    const next = new Map(found)
    // Several chosen at once find their places by their names.
    for (const name of names) {
      const file = files.find((one) => one.name.toLowerCase() === name.toLowerCase())
      if (file) next.set(name, file)
    }
    const [only] = files
    if (only && files.length === 1) next.set(wanted, only)
    setFound(next)
  }
  return (
    <div className="grid gap-4">
      <p className="text-sm text-muted-foreground">
        {t('import.missing', 'The file only names these images. Choose them, or their frames stay empty.')}
      </p>
      <ul className="divide-y border-y">
        {names.map((name) => (
          <li key={name} className="flex min-h-12 items-center gap-3 py-2 text-sm">
            {found.has(name) ? (
              <Check size={16} className="shrink-0 text-green-text" aria-hidden />
            ) : (
              <ImageOff size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
            )}
            <span className="min-w-0 flex-1 truncate">{name}</span>
            <Button size="sm" onClick={() => chooseFiles(accept, take(name))}>
              {t('import.chooseFile', 'Choose file')}
            </Button>
          </li>
        ))}
      </ul>
      <div className="flex justify-end">
        <Button variant="primary" onClick={() => onDone(found)}>
          {found.size < names.length
            ? t('import.goOn', 'Continue without the rest')
            : t('import.open', 'Open the design')}
        </Button>
      </div>
    </div>
  )
}
