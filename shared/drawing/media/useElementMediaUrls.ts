import { useMemo } from 'react'
import { resolveMediaSrc } from './resolveMediaSrc'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { collectElementStorageKeys, elementMedia, type MediaElement, type MediaKind } from './elementStorageKeys'

/** The addresses of all pictures, films and sounds of some elements, asked for in one request. */
export function useElementMediaUrls(elements: MediaElement[]) {
  const keys = useMemo(() => collectElementStorageKeys(elements), [elements])
  const { urls, loading, error, getUrl } = useBatchSignedUrls(keys)
  const urlOf = (kind: MediaKind) => (element: MediaElement) => {
    const { storageKey, address } = elementMedia(element, kind)
    return storageKey ? getUrl(storageKey) : resolveMediaSrc(address) || null
  }
  return {
    resolvedUrls: urls,
    loading,
    error,
    getResolvedUrl: getUrl,
    getImageUrl: urlOf('image'),
    getVideoUrl: urlOf('video'),
    getAudioUrl: urlOf('audio'),
    getThumbnailUrl: urlOf('thumbnail'),
  }
}
