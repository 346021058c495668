import type { CanvasElement } from '~/shared/drawing/page/element'
import type { DesignPermissions } from '~/shared/drawing/permissions/designPermissions'

/** The colours that a template leaves to all of some texts; nothing where any can be chosen. */
export function listedColors(elements: CanvasElement[], { colorsFor }: DesignPermissions): string[] | undefined {
  const [first, ...others] = elements.flatMap((element) => (element.type === 'text' ? [colorsFor(element)] : []))
  return others.reduce(
    (left, more) => (left && more ? left.filter((one) => more.includes(one)) : (left ?? more)),
    first,
  )
}
