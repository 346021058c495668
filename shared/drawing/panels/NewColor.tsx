import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** Calls back once the colour is kept. */
  onAdd: (name: string, hex: string, onAdded: () => void) => void
  isAdding?: boolean
}

/** One more colour for a kit, with its name. */
export function NewColor({ onAdd, isAdding }: Props) {
  const { t } = useTranslation('editor')
  const [color, setColor] = useState<{ name: string; hex: string }>()
  if (!color) {
    return (
      <div className="pt-2">
        <Button size="sm" variant="ghost" icon={Plus} onClick={() => setColor({ name: '', hex: '#31558c' })}>
          {t('brand.addColor', 'Add color')}
        </Button>
      </div>
    )
  }
  return (
    <form
      className="grid gap-2 pt-3"
      onSubmit={(event) => {
        event.preventDefault()
        onAdd(color.name.trim() || color.hex.toUpperCase(), color.hex, () => setColor(undefined))
      }}
    >
      <TextField
        size="sm"
        autoFocus
        label={t('brand.colorName', 'Name')}
        maxLength={60}
        value={color.name}
        onChange={(name) => setColor({ ...color, name })}
      />
      <ColorPicker
        size="sm"
        label={t('brand.color', 'Color')}
        value={color.hex}
        onChange={(hex) => setColor({ ...color, hex })}
      />
      <div className="flex justify-end gap-2">
        <Button size="sm" variant="ghost" onClick={() => setColor(undefined)}>
          {t('common:cancel', 'Cancel')}
        </Button>
        <Button size="sm" variant="primary" type="submit" loading={isAdding}>
          {t('brand.addColor', 'Add color')}
        </Button>
      </div>
    </form>
  )
}
