import { useMutation } from '@tanstack/react-query'
import { uploadProductImage } from '~/shared/products/uploadProductImage'
import type { Venue } from '~/modules/retail/services/venue'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { useStoreChange } from './storeData'

/** Logo and cover, stored where guests can see them. */
export function useStorePictures(venue: Venue) {
  const { t } = useTranslation('ordering')
  const change = useStoreChange(venue)
  const fail = (text: string) =>
    showToast({ kind: 'error', title: t('qrOrdering.uploadFailed', 'Upload failed'), text })
  const uploadQrLogo = useMutation({
    mutationFn: async (file: File) =>
      change.mutateAsync({ logo_url: await uploadProductImage(venue.workspace_id, file) }),
    onSuccess: () => showToast({ title: t('qrOrdering.logoUpdated', 'Logo updated') }),
    onError: () => fail(t('qrOrdering.couldNotUploadLogo', 'Could not upload logo. Please try again.')),
    meta: { tellsFailure: true },
  })
  const uploadCoverImage = useMutation({
    mutationFn: async (file: File) =>
      change.mutateAsync({ cover_image_url: await uploadProductImage(venue.workspace_id, file) }),
    onSuccess: () => showToast({ title: t('qrOrdering.coverUpdated', 'Cover image updated') }),
    onError: () => fail(t('qrOrdering.couldNotUploadCover', 'Could not upload cover image. Please try again.')),
    meta: { tellsFailure: true },
  })
  return { uploadQrLogo, uploadCoverImage }
}
