import { useState } from 'react'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { backendAddress } from '~/packages/db/backendSettings'

type Props = { address: string; name: string; className: string }

/** Whoever asks says where the picture is: nothing is fetched from elsewhere. What is no address is the key of a file. */
const isOwnAddress = (address: string) =>
  /^(\/(?![/\\])|data:image\/)/.test(address) || address.startsWith(`${backendAddress}/`)

/** The picture of something to be approved. One that cannot be had leaves the words. */
export function PreviewPicture({ address, name, className }: Props) {
  const isOwn = isOwnAddress(address)
  const { getUrl } = useBatchSignedUrls(isOwn ? [] : [address])
  const [isMissing, setMissing] = useState(false)
  const url = isOwn ? address : getUrl(address)
  return url && !isMissing ? <img src={url} alt={name} className={className} onError={() => setMissing(true)} /> : null
}
