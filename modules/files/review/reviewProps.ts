import type { LibraryFile } from '~/modules/files/services/libraryFile'

/** A form that asks about one file after the other. */
export type ReviewProps = { file: LibraryFile; next: (saved: Partial<LibraryFile>) => void; skip: () => void }
