import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import { shrinkPicture } from '~/packages/core/files/shrinkPicture'
import { showToast } from '~/shared/ui/showToast'
import { mergeImportedItems, type ImportedItem } from './catalog'
import type { StoreSetup } from './useStoreSetup'

type ReadMenu = { items: ImportedItem[]; currency?: string }

/** Items that stand elsewhere: on the old website, or on a printed menu. */
export function useMenuImport({ choose }: StoreSetup, currency: string) {
  const { t } = useTranslation('ordering')
  const failureTitle = t('storefront.wizard.import.failed', 'Import failed')
  /** False where nothing was found. */
  const take = ({ items, currency: foreign = currency }: ReadMenu, hint?: string): boolean => {
    if (items.length === 0) {
      const title = t('storefront.wizard.import.nothingFound', 'No items found on that page')
      showToast({ kind: 'info', title, text: hint })
      return false
    }
    const usual = t('storefront.wizard.import.usualCategory', 'Menu')
    const isForeign = foreign !== currency
    const priced = isForeign ? items.map((item) => ({ ...item, price: 0 })) : items
    choose(({ imported, importedSelection }) => {
      const { categories, selection } = mergeImportedItems(imported, priced, usual)
      // A second page of the menu changes nothing that was unticked or priced on the first.
      return { imported: categories, importedSelection: { ...selection, ...importedSelection } }
    })
    showToast({
      kind: 'done',
      title: t('storefront.wizard.import.foundItems', 'Found {{count}} items', {
        count: items.length,
        defaultValue_one: 'Found {{count}} item',
      }),
      text: isForeign
        ? t(
            'storefront.wizard.import.foreign',
            'Their prices are in {{foreign}} and were left out. Tick what you sell, and type what it costs in {{currency}}.',
            { foreign, currency },
          )
        : t(
            'storefront.wizard.import.reviewBelow',
            'Review them below — untick anything you don’t want and adjust prices.',
          ),
    })
    return true
  }
  const importMenuFromUrl = useMutation({
    mutationFn: async (url: string) => {
      return take(
        await callFunction('epos-menu-import', { url, currency }),
        t(
          'storefront.wizard.import.nothingFoundHint',
          'Try a direct link to the menu or price list, or scan a photo instead.',
        ),
      )
    },
    meta: { failureTitle },
  })
  const scanMenuPhotos = useMutation({
    mutationFn: async (files: File[]) => {
      const pictures = await Promise.all(files.map(async (file) => dataUrlOf((await shrinkPicture(file)) ?? file)))
      return take(await callFunction('epos-menu-scanner', { images: pictures }))
    },
    meta: { failureTitle },
  })
  return { importMenuFromUrl, scanMenuPhotos }
}
