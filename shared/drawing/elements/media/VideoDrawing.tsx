import { Play } from 'lucide-react'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { CroppedImage } from '~/shared/drawing/elements/image/CroppedImage'

/** A film stands still on its page: its poster under the sign for playing. */
export function VideoDrawing({ element }: { element: CanvasElement }) {
  const { videoThumbnail, imageSrc, imageCrop, width = 0, height = 0, alt } = element
  const poster = videoThumbnail ?? imageSrc
  return (
    <div className="absolute inset-0 overflow-hidden" style={{ borderRadius: 'inherit', background: '#0f172a' }}>
      {poster && (
        <CroppedImage
          key={poster}
          src={poster}
          alt={alt ?? ''}
          crop={imageCrop}
          frameWidth={width}
          frameHeight={height}
          // Those of films that play elsewhere need a connection.
          onError={({ currentTarget }) => (currentTarget.hidden = true)}
        />
      )}
      <span className="absolute inset-0 flex items-center justify-center" style={{ color: '#ffffff' }}>
        <Play aria-hidden="true" style={{ width: '18%', height: '18%' }} fill="currentColor" />
      </span>
    </div>
  )
}
