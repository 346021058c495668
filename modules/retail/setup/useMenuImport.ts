import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { shrinkPicture } from '~/packages/core/files/shrinkPicture'
import { showToast } from '~/shared/ui/showToast'
import { mergeImportedItems, type ImportedItem } from './catalog'
import type { StoreSetup } from './useStoreSetup'

function readDataUrl(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(typeof reader.result === 'string' ? reader.result : ''))
    reader.addEventListener('error', () => reject(reader.error ?? new Error('The file could not be read')))
    reader.readAsDataURL(file)
  })
}

/** Items that stand elsewhere: on the old website, or on a printed menu. */
export function useMenuImport({ chosen, choose }: StoreSetup) {
  const { t } = useTranslation('ordering')
  const failureTitle = t('storefront.wizard.import.failed', 'Import failed')
  /** False where nothing was found. */
  const take = (items: ImportedItem[], hint?: string): boolean => {
    if (items.length === 0) {
      const title = t('storefront.wizard.import.nothingFound', 'No items found on that page')
      showToast({ kind: 'info', title, text: hint })
      return false
    }
    const usual = t('storefront.wizard.import.usualCategory', 'Menu')
    const { categories, selection } = mergeImportedItems(chosen.imported, items, usual)
    choose({ imported: categories, importedSelection: selection })
    showToast({
      kind: 'done',
      title: t('storefront.wizard.import.foundItems', 'Found {{count}} items', { count: items.length }),
      text: t(
        'storefront.wizard.import.reviewBelow',
        'Review them below — untick anything you don’t want and adjust prices.',
      ),
    })
    return true
  }
  const importMenuFromUrl = useMutation({
    mutationFn: async (url: string) => {
      const { items } = await callFunction('epos-menu-import', { url })
      return take(
        items,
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
      const pictures = await Promise.all(files.map(async (file) => readDataUrl((await shrinkPicture(file)) ?? file)))
      return take((await callFunction('epos-menu-scanner', { images: pictures })).items)
    },
    meta: { failureTitle },
  })
  return { importMenuFromUrl, scanMenuPhotos }
}
