import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { BlockType } from '~/modules/brand/portals/blockNames'
import { blockKinds } from './blockKinds'
import { SectionSketch } from './SectionSketch'

/** A kind of section that can be added, with a small drawing of it. */
export function SectionPresetCard({ opt, onPick }: { opt: BlockType; onPick: (opt: BlockType) => void }) {
  const { t } = useTranslation('portals')
  const { label, description, sketch } = blockKinds[opt]
  return (
    <button
      type="button"
      data-testid={`section-preset-${opt}`}
      onClick={() => onPick(opt)}
      className="min-w-0 rounded-md p-1.5 text-start hover:bg-hover"
    >
      <SectionSketch name={sketch} />
      <span className="mt-1.5 block truncate text-sm font-medium">{t(label.key, label.english)}</span>
      <span className="block truncate text-xs text-muted-foreground">{t(description.key, description.english)}</span>
    </button>
  )
}
