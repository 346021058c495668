import { comma } from '~/packages/core/languages/comma'
import type { ColorCombination } from '~/shared/brand/kitLooks'
import { contrastOf, readableOn } from '~/packages/core/brand/brandTheme'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { contrastLook } from './contrast'

type Props = { combination: Pick<ColorCombination, 'name' | 'colors' | 'bgHex'> & { tags?: string[] } }

/** A combination at work: words and a mark on their ground, with how well they are read. */
export function CombinationCard({ combination }: Props) {
  const { formatNumber } = useLocaleFormat()
  const { tags = [] } = combination
  const { ground, text, marks } = contrastLook(combination)
  return (
    <div
      style={{ background: ground, color: readableOn(ground) }}
      className="flex h-24 items-center gap-5 rounded-lg px-5"
    >
      <span aria-hidden style={{ color: text }} className="heading text-3xl">
        Aa
      </span>
      <span className="min-w-0 flex-1 text-sm">
        <span className="block truncate font-medium">{combination.name}</span>
        <bdi
          dir="ltr"
          className="tnum"
        >{`${formatNumber(contrastOf(ground, text), { minimumFractionDigits: 1, maximumFractionDigits: 1 })} : 1`}</bdi>
        {tags.length > 0 && <span className="block truncate text-xs">{tags.join(comma())}</span>}
      </span>
      {marks.map((hex) => (
        <span key={hex} style={{ background: hex }} className="size-7 shrink-0 rounded-full" />
      ))}
    </div>
  )
}
