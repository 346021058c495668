import { Pencil } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { IconButton } from '~/shared/ui/IconButton'
import type { Option } from '~/shared/ui/options'

const ColorPanel = lazyPart(() => import('~/shared/ui/ColorPanel').then((file) => file.ColorPanel))

type Props = {
  color: string
  /** What takes its place while that is being chosen. */
  next: string
  swatches?: Option[]
  onChange: (next: string) => void
  onCommit: () => void
}

/** Chooses the colour that a design gets in the place of one that it has. */
export function ReplaceColor({ color, next, swatches, onChange, onCommit }: Props) {
  const { t } = useTranslation('editor')
  const [isOpen, setOpen] = useState(false)
  const label = t('colors.replace', 'Replace {{color}}', { color })
  return (
    <FieldPopover
      isOpen={isOpen}
      label={label}
      onClose={() => setOpen(false)}
      field={
        <IconButton
          size="sm"
          icon={Pencil}
          label={label}
          aria-haspopup="dialog"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        />
      }
    >
      <Suspense fallback={<div className="h-60 w-60 animate-skeleton rounded-md bg-muted" />}>
        <ColorPanel value={next.toLowerCase()} onChange={onChange} onCommit={onCommit} swatches={swatches} />
      </Suspense>
    </FieldPopover>
  )
}
