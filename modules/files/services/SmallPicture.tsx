import { FileGlyph } from './FileGlyph'
import type { LibraryFile } from './libraryFile'

/** What a file shows, in a row of a dialog. */
export const SmallPicture = ({ file, picture }: { file: LibraryFile; picture?: string }) => (
  <span className="flex size-9 shrink-0 items-center justify-center overflow-hidden rounded-sm bg-muted">
    {picture ? (
      <img src={picture} alt="" loading="lazy" className="size-full object-cover" />
    ) : (
      <FileGlyph file={file} size={24} />
    )}
  </span>
)
