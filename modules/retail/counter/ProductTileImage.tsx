import { Package } from 'lucide-react'
import { useState } from 'react'
import { SignedImage } from '~/modules/retail/services/SignedImage'
import { storedPicture } from '~/modules/retail/services/storedPicture'

type Props = { imageUrl: string | null | undefined; alt: string }

/** The picture of a product at the counter; without one its tile is muted. */
export function ProductTileImage({ imageUrl, alt }: Props) {
  const [hasFailed, setFailed] = useState(false)
  if (!imageUrl || hasFailed) {
    return (
      <span className="flex size-full items-center justify-center bg-muted text-subtle-foreground">
        <Package size={24} strokeWidth={1.5} aria-hidden />
      </span>
    )
  }
  if (storedPicture(imageUrl)) return <SignedImage imageUrl={imageUrl} alt={alt} className="size-full" />
  return (
    <img
      src={imageUrl}
      alt={alt}
      loading="lazy"
      decoding="async"
      onError={() => setFailed(true)}
      className="size-full object-cover"
    />
  )
}
