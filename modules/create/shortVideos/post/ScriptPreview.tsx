import { scriptParts } from '~/modules/create/shortVideos/posts'

/** A script for reading. Cues for the camera are marked. */
export function ScriptPreview({ script }: { script: string }) {
  return (
    <p className="text-lg whitespace-pre-wrap wrap-anywhere">
      {scriptParts(script).map(({ words, isCue }, place) =>
        isCue ? (
          // The same words may come twice.
          // oxlint-disable-next-line react/no-array-index-key
          <mark key={place} className="rounded-xs bg-purple-soft px-1 py-0.5 text-sm font-medium text-purple-text">
            {words}
          </mark>
        ) : (
          // oxlint-disable-next-line react/no-array-index-key
          <span key={place}>{words}</span>
        ),
      )}
    </p>
  )
}
