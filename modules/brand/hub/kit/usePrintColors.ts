import { type BrandColor, cmykOfHex, type CmykValue } from '~/packages/core/brand/brandKitEdits'
import { printedAsBefore } from '~/packages/core/brand/colorChanges'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askYesOrNo } from '~/shared/ui/askToConfirm'

const write = ({ c, m, y, k }: CmykValue) => [c, m, y, k].join(', ')

/** Asks about print colours that were typed for another colour; nothing where somebody would rather not save yet. */
export function usePrintColors() {
  const { t } = useTranslation('brand')
  return async (before: BrandColor[], after: BrandColor[]): Promise<BrandColor[] | undefined> => {
    const old = printedAsBefore(before, after)
    if (old.length === 0) return after
    const changes = old.map(({ name, hex, cmyk }) =>
      t('kit.printChange', '{{name}}: {{before}} becomes {{after}}.', {
        name,
        before: cmyk && write(cmyk),
        after: write(cmykOfHex(hex)),
      }),
    )
    const isAnew = await askYesOrNo({
      title: t('kit.printAsBefore', 'Work out the print colors again?'),
      text: [t('kit.printTyped', 'The CMYK values were entered for the color as it was before.'), ...changes].join(' '),
      action: t('kit.printAnew', 'Work them out'),
      no: t('kit.printKeep', 'Keep them'),
      danger: false,
    })
    if (isAnew === undefined) return undefined
    return isAnew ? after.map((color) => (old.includes(color) ? { ...color, cmyk: undefined } : color)) : after
  }
}
