import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AddPanel } from '~/shared/builder/blocks/AddPanel'
import { LayersPanel } from '~/shared/builder/parts/LayersPanel'

/** What can be added, and below it what is on the page. */
export function PartsPanel() {
  const { t } = useTranslation('builder')
  return (
    <>
      <AddPanel />
      <h3 className="border-t px-4 py-3 text-sm font-semibold">{t('simple.parts', 'Parts of the page')}</h3>
      <LayersPanel />
    </>
  )
}
