/*
 * Lists palettes in three groups and recolours the open mail with the one that is clicked. The
 * panel takes the builder from the page editor, brand colours from the brand kits, a suggestion
 * from a seed, and the template palettes from its parent. A click goes through choose, which
 * counts repeated clicks on a palette and hands that count to recolorMail as its seed.
 */
import { Shuffle } from 'lucide-react'
import { useState } from 'react'
import { usePageEditor } from '~/shared/builder/pageEditor'
import { readColor } from '~/packages/core/brand/readColor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { normalizeBrandColors } from '~/shared/brand/brandKits'
import { useBrandKits } from '~/shared/brand/useBrandKits'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { generateHarmonyPalette, type Palette } from './palettes'
import { recolorMail } from './recolorMail'

type RowProps = { palette: Palette; isDisabled: boolean; onChoose: () => void }

const PaletteRow = ({ palette: { name, colors }, isDisabled, onChoose }: RowProps) => (
  <li>
    <button
      type="button"
      disabled={isDisabled}
      onClick={onChoose}
      className="grid w-full gap-1.5 rounded-md px-2 py-2 text-start text-xs hover:bg-hover disabled:opacity-50"
    >
      <span className="flex h-8 overflow-hidden rounded-sm ring-1 ring-foreground/10">
        {colors.map((color) => (
          <span key={color} className="flex-1" style={{ background: color }} />
        ))}
      </span>
      {name}
    </button>
  </li>
)

/** Other colours for the whole mail: of the brand, of a template, or some that go together. */
export function RecolorPanel({ templates }: { templates: Palette[] }) {
  const { t } = useTranslation('newsletter')
  const { pages } = usePageEditor()
  const builder = useObservable(pages.builder)
  // The value is not used: the subscription draws the panel again when the mail changes, so that
  // isEmpty follows parts being added or removed.
  useObservable(pages.changes)
  const { data: kits = [] } = useBrandKits()
  const [seed, setSeed] = useState(1)
  const [last, setLast] = useState({ name: '', times: 0 })
  // No builder or no wrapper counts as empty too, which disables the rows until the mail is there.
  const isEmpty = !builder?.getWrapper()?.components().length
  // Worked out on each drawing, yet the same seed gives the same palette, so it holds still until
  // the seed moves on.
  const proposed = generateHarmonyPalette(seed)
  const brand = kits.flatMap(({ name, colors }): Palette[] => {
    // Cutting to seven characters drops the alpha digits, so #11223380 and #112233 count as one
    // colour. A kit left with fewer than two colours is not offered.
    const own = new Set(normalizeBrandColors(colors).flatMap(({ value }) => readColor(value)?.slice(0, 7) ?? []))
    return own.size > 1 ? [{ name, colors: [...own] }] : []
  })
  const choose = ({ name, colors }: Palette) => {
    if (!builder) return
    // Chosen once more it gives the same colours to other parts.
    const times = last.name === name ? last.times + 1 : 1
    // Choosing A, A, B, A gives the seeds 1, 2, 1, 1: another palette in between starts the count
    // anew.
    setLast({ name, times })
    recolorMail(builder, colors, times)
  }
  // Groups without palettes are left out below. The suggestion must be the very object in
  // proposed, because includes finds it by identity to place the shuffle button.
  const groups = [
    { title: t('colors.brand', 'Brand'), palettes: brand },
    { title: t('colors.proposed', 'Suggested'), palettes: [proposed] },
    { title: t('colors.templates', 'From templates'), palettes: templates },
  ]
  return (
    <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-4">
      <p className="px-2 pb-3 text-xs text-muted-foreground">
        {isEmpty
          ? t('colors.empty', 'Add something to the email first, then give it other colors here.')
          : t('colors.text', 'The whole email takes on these colors, and its words stay readable. You can undo it.')}
      </p>
      {groups.map(
        ({ title, palettes }) =>
          palettes.length > 0 && (
            <section key={title} className="pb-3">
              <h3 className="px-2 pb-1 text-sm font-semibold">{title}</h3>
              <ul>
                {palettes.map((palette) => (
                  <PaletteRow
                    key={palette.name}
                    palette={palette}
                    isDisabled={isEmpty}
                    onChoose={() => choose(palette)}
                  />
                ))}
              </ul>
              {palettes.includes(proposed) && (
                <div className="px-2">
                  <Button size="sm" variant="ghost" icon={Shuffle} onClick={() => setSeed(seed + 1)}>
                    {t('colors.another', 'Suggest others')}
                  </Button>
                </div>
              )}
            </section>
          ),
      )}
    </div>
  )
}
