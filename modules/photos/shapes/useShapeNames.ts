import type { ShapeKind } from '~/modules/photos/model/photoLayer'
import { useTranslation } from '~/packages/core/languages/useTranslation'

export function useShapeNames(): Record<ShapeKind, string> {
  const { t } = useTranslation('photos')
  return {
    rectangle: t('shape.rectangle', 'Rectangle'),
    ellipse: t('shape.ellipse', 'Ellipse'),
    line: t('shape.line', 'Line'),
    polygon: t('shape.polygon', 'Polygon'),
    star: t('shape.star', 'Star'),
  }
}
