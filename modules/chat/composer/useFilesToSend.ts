import { comma } from '~/packages/core/languages/comma'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { compressionLimit, isCompressible } from '~/modules/chat/files/shrinkFiles'

/** Asks what happens with large files, and gives back those that can be sent; nothing where the person thinks again. */
export function useFilesToSend(): (files: File[]) => Promise<File[] | undefined> {
  const { t } = useTranslation('chat')
  return async (files) => {
    const large = files.filter(({ size }) => size > compressionLimit)
    if (large.length === 0) return files
    const refused = large.filter((file) => !isCompressible(file))
    const smaller = large.filter(isCompressible)
    const names = (some: File[]) => some.map(({ name }) => name).join(comma())
    const isAgreed = await askToConfirm({
      title:
        smaller.length > 0
          ? t('shrinkTitle', 'Make large files smaller?')
          : t('tooLargeTitle', 'Send without the large files?'),
      text: [
        smaller.length > 0 && t('shrinkText', '{{names}} will be sent in a smaller size.', { names: names(smaller) }),
        refused.length > 0 &&
          t('tooLargeText', '{{names}} cannot be sent: files may have up to 50 MB.', { names: names(refused) }),
      ]
        .filter(Boolean)
        .join(' '),
      action: t('send', 'Send'),
      danger: false,
    })
    return isAgreed ? files.filter((file) => !refused.includes(file)) : undefined
  }
}
