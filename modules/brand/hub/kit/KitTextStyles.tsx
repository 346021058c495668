/*
 * Lists the text styles of a kit, each as its own name set in that style, and edits them when
 * `onChange` is given. The component keeps no state: adding, changing and removing each build a
 * new list from `styles` and pass it up, and the result comes back as props. A style is found by
 * its `key`, so a key may occur once in the list.
 */
import { X } from 'lucide-react'
import { type BrandColor, type TextStyleKey, textStyleKeys } from '~/packages/core/brand/brandKitEdits'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { BrandTypographyStyle } from '~/shared/brand/brandKits'
import { brandTypographyToCss, textStyleNames } from '~/shared/brand/typography'
import { useTextFonts } from '~/shared/fonts/brandFonts'
import { useFontsLoaded } from '~/shared/fonts/useFontsLoaded'
import { TypographyFields } from '~/shared/fonts/TypographyFields'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { IconButton } from '~/shared/ui/IconButton'
import { SheetTools } from './SheetTools'

type Style = BrandTypographyStyle
/**
 * The key is left out, so that a field cannot turn one style into another and leave two with the
 * same key.
 */
type Change = (part: Partial<Omit<Style, 'key'>>) => void

/** Larger ones are shown at this size, so that a sheet holds them all. */
const largestShown = 44

/** What a new style begins with. */
const firstStyles: Record<TextStyleKey, Omit<Style, 'key' | 'fontFamily'>> = {
  h1: { fontWeight: '700', fontSize: 72, lineHeight: 1.1 },
  h2: { fontWeight: '700', fontSize: 48, lineHeight: 1.15 },
  h3: { fontWeight: '600', fontSize: 36, lineHeight: 1.2 },
  subtitle: { fontWeight: '500', fontSize: 28, lineHeight: 1.3 },
  body: { fontWeight: '400', fontSize: 24, lineHeight: 1.4 },
  caption: { fontWeight: '400', fontSize: 18, lineHeight: 1.4 },
}

/**
 * The fields report just the part that changed, and the caller merges it. Gradients are not
 * offered, since a style holds a single color value. A picked color is cut to its first seven
 * characters, so '#33483fcc' is kept as '#33483f', and an empty choice becomes undefined, which
 * takes the style's own color away.
 */
function StyleFields({ style, colors, change }: { style: Style; colors: BrandColor[]; change: Change }) {
  const { t } = useTranslation('brand')
  return (
    <div className="mt-2 max-w-form">
      <TypographyFields isWide style={style} onChange={change}>
        <ColorPicker
          size="sm"
          hideLabel
          label={t('color', 'Color')}
          none={t('kit.ownColor', 'Text color')}
          swatches={colors.filter(({ type }) => type === 'solid').map(({ hex, name }) => ({ value: hex, label: name }))}
          value={style.color ?? ''}
          onChange={(color) => change({ color: color ? color.slice(0, 7) : undefined })}
        />
      </TypographyFields>
    </div>
  )
}

type Props = { styles: Style[]; colors: BrandColor[]; onChange?: (styles: Style[]) => void }

/** How headings, text and the rest of the brand look, each in a line of its own. */
export function KitTextStyles({ styles, colors, onChange }: Props) {
  const { t } = useTranslation('brand')
  const { data } = useTextFonts(useWorkspaceId())
  // The samples are set in their own typefaces, so these families have to be loaded. The files are
  // undefined until the query above has answered.
  useFontsLoaded(
    styles.map(({ fontFamily }) => fontFamily),
    data?.files,
  )
  const nameOf = (key: TextStyleKey) => t(textStyleNames[key].key, textStyleNames[key].english)
  // One style is offered at a time: the first in the order of `textStyleKeys` that the kit lacks.
  // When it has them all this is undefined and the button goes away.
  const missing = textStyleKeys.find((key) => !styles.some((style) => style.key === key))
  const add = (key: TextStyleKey) => {
    // A new style takes the family of the first style there is, then the heading font of the
    // workspace, and the fixed name when neither is known.
    const fontFamily = styles[0]?.fontFamily ?? data?.roles.heading ?? 'Golos Text'
    const next = [...styles, { key, fontFamily, ...firstStyles[key] }]
    // The new style was put at the end; sorting moves it to its place in `textStyleKeys`. toSorted
    // returns a copy and leaves the given list alone.
    onChange?.(next.toSorted((one, other) => textStyleKeys.indexOf(one.key) - textStyleKeys.indexOf(other.key)))
  }
  return (
    <>
      {onChange && missing && (
        <SheetTools
          tools={[
            {
              name: t('kit.textStyle', 'Text style'),
              label: t('kit.addTextStyle', 'Add the text style “{{name}}”', { name: nameOf(missing) }),
              onClick: () => add(missing),
            },
          ]}
        />
      )}
      <ul className="grid gap-5">
        {styles.map((style) => {
          // `color` is kept out of `look`, so it shows as a dot beside the name and does not tint
          // the sample. The size is capped for the sample alone: a style of 72 is drawn at 44 but
          // still labelled "72 px", and one of 28 is drawn at 28. Without a size, 16 is assumed
          // for both.
          const { key, fontFamily, fontSize = 16, color, ...look } = style
          // Replaces the one style with this key and passes the others on as they are.
          const change: Change = (part) =>
            onChange?.(styles.map((one) => (one.key === key ? { ...one, ...part } : one)))
          return (
            <li key={key} className="min-w-0">
              <div className="flex items-baseline gap-3">
                <p
                  dir="auto"
                  className="min-w-0 flex-1 truncate pb-1"
                  style={brandTypographyToCss({ ...look, fontFamily, fontSize: Math.min(fontSize, largestShown) })}
                >
                  {color && (
                    <span
                      aria-hidden
                      className="me-2 inline-block size-3 rounded-full ring-1 ring-foreground/15"
                      style={{ background: color }}
                    />
                  )}
                  {nameOf(key)}
                </p>
                {onChange ? (
                  <IconButton
                    size="sm"
                    icon={X}
                    label={t('kit.removeTextStyle', 'Remove the text style “{{name}}”', { name: nameOf(key) })}
                    onClick={() => onChange(styles.filter((one) => one.key !== key))}
                  />
                ) : (
                  <span className="tnum shrink-0 text-sm text-muted-foreground">
                    {[fontFamily, `${fontSize} px`].filter(Boolean).join(' · ')}
                  </span>
                )}
              </div>
              {onChange && <StyleFields style={style} colors={colors} change={change} />}
            </li>
          )
        })}
      </ul>
    </>
  )
}
