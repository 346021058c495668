/*
 * Shows each typeface of a kit by setting real words in it, large for headings and smaller for
 * text. The sample words come from saved texts of the brand, with a pangram in their place when
 * none fits. With `onChange` each font also gets fields for its family and its use and a button to
 * remove it; each edit passes a whole new list to the caller, who owns it. Without it, a line
 * below the sample names the family, its use and its weight.
 */
import { X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { BrandFont } from '~/packages/core/brand/brandKitEdits'
import { useBrandAssetList } from '~/modules/brand/hub/useBrandAssetList'
import { wordsOf } from '~/shared/brand/assets/brandAssets'
import { headingWords } from '~/shared/brand/brandKits'
import { offeredFonts, useTextFonts } from '~/shared/fonts/brandFonts'
import { closestFontWeight, hasBold } from '~/shared/fonts/fontWeights'
import { useFontsLoaded } from '~/shared/fonts/useFontsLoaded'
import { Combobox } from '~/shared/ui/Combobox'
import { IconButton } from '~/shared/ui/IconButton'
import { SheetTools } from './SheetTools'
import { TextField } from '~/shared/ui/TextField'

type Props = { fonts: BrandFont[]; onChange?: (fonts: BrandFont[]) => void }

/**
 * Only the label decides, and people can edit it: renaming the use of a font can change its size,
 * its weight and its sample words at once.
 */
const isHeading = ({ label }: BrandFont) => headingWords.test(label)
/** Text in the usual weight, headings in bold letters; a family of one weight has no choice. */
const weightShown = (font: BrandFont) => {
  // A heading with weights [400, 700] has a maximum of 700 and is shown at 700; with [400, 500] it
  // stays at 400, as text does whatever it holds. An empty list gives -Infinity and so 400 too. If
  // the family has no bold, the weight closest to the wanted one is taken.
  const wanted = isHeading(font) && Math.max(...font.weights) > 500 ? 700 : 400
  return hasBold(font.family) ? wanted : Number(closestFontWeight(font.family, wanted))
}

/** Saved words of the brand in which a typeface shows itself: short ones for headings, longer ones for text. */
function useSampleWords() {
  const { t } = useTranslation('brand')
  const { data = [] } = useBrandAssetList('text')
  // Lengths from 9 to 139 pass. Anything shorter shows too little of a typeface, anything longer
  // would fill the column.
  const saved = data.map(wordsOf).filter((words) => words.length > 8 && words.length < 140)
  const byLength = saved.toSorted((one, other) => one.length - other.length)
  const pangram = t('kit.pangram', 'The quick brown fox jumps over the lazy dog')
  // The two ends of the sorted list: texts of 12, 40 and 90 characters give 12 for headings and 90
  // for text. A single text serves both, and while the list is loading or empty both are the
  // pangram.
  return { short: byLength[0] ?? pangram, long: byLength.at(-1) ?? pangram }
}

/** The typefaces of a kit, each in a real line. */
export function KitFonts({ fonts, onChange }: Props) {
  const { t } = useTranslation('brand')
  const words = useSampleWords()
  const { data } = useTextFonts(useWorkspaceId())
  useFontsLoaded(fonts.map(({ family }) => family))
  const options = offeredFonts(data?.families ?? [], []).map(({ family }) => ({ value: family, label: family }))
  // Finds the font by its id, since the same family may stand in the kit twice. Only the given
  // part changes: a new family keeps the id, label and weights of the old one.
  const change = (id: string, part: Partial<BrandFont>) =>
    onChange?.(fonts.map((font) => (font.id === id ? { ...font, ...part } : font)))
  const add = () => {
    // A new font begins with a family and weights already set, so its sample can be drawn at once;
    // the family is then changed in its row. The label is added below because it is translated.
    const font = { id: crypto.randomUUID(), family: 'Golos Text', weights: [400, 700], source: 'google' }
    onChange?.([...fonts, { ...font, label: t('kit.text', 'Text') }])
  }
  return (
    <>
      {onChange && (
        <SheetTools tools={[{ name: t('kit.typeface', 'Font'), label: t('kit.addFont', 'Add font'), onClick: add }]} />
      )}
      <ul className="grid gap-x-8 gap-y-6 md:grid-cols-2">
        {fonts.map((font) => (
          <li key={font.id} className="min-w-0">
            <p
              dir="auto"
              style={{
                fontFamily: `"${font.family.replace(/"/g, '')}"`,
                fontWeight: weightShown(font),
              }}
              className={isHeading(font) ? 'text-3xl tracking-normal text-balance' : 'text-lg'}
            >
              {isHeading(font) ? words.short : words.long}
            </p>
            {onChange ? (
              <div className="mt-2 flex gap-2">
                <div className="min-w-0 flex-1">
                  <Combobox
                    size="sm"
                    hideLabel
                    label={t('kit.typeface', 'Font')}
                    options={options}
                    value={font.family}
                    onChange={(family) => family && change(font.id, { family })}
                  />
                </div>
                <div className="w-32">
                  <TextField
                    size="sm"
                    hideLabel
                    label={t('kit.usedFor', 'Used for')}
                    placeholder={t('kit.usedFor', 'Used for')}
                    maxLength={60}
                    value={font.label}
                    onChange={(label) => change(font.id, { label })}
                  />
                </div>
                <IconButton
                  size="sm"
                  icon={X}
                  label={t('kit.removeFont', 'Remove {{name}} from the kit', { name: font.family })}
                  onClick={() => onChange(fonts.filter(({ id }) => id !== font.id))}
                />
              </div>
            ) : (
              <p className="mt-2 flex min-h-7 items-center gap-1 text-sm text-muted-foreground">
                <b className="font-medium text-foreground">{font.family}</b>
                {`· ${[font.label, weightShown(font) > 500 ? t('kit.bold', 'Bold') : t('kit.regular', 'Regular')]
                  .filter(Boolean)
                  .join(', ')}`}
              </p>
            )}
          </li>
        ))}
      </ul>
    </>
  )
}
