import { fixWebmDuration } from './fixWebmDuration'

/** Shows what was just filmed, again and again. */
export function RecordingPlayback({ src }: { src: string }) {
  return (
    // What was filmed a moment ago has no captions.
    // oxlint-disable-next-line jsx-a11y/media-has-caption
    <video
      src={src}
      autoPlay
      loop
      playsInline
      controls
      onLoadedMetadata={(event) => fixWebmDuration(event.currentTarget)}
      className="max-h-[60dvh] w-full rounded-md border bg-black object-contain"
    />
  )
}
