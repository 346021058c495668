/** A film as the editor holds it. */
export type ImportedFilm = import('~/modules/videos/model/film').VideoProject

/**
 * A film that another module hands to the editor: whoever fills it opens `/create/video-editor?import=true`, where the film
 * begins as a project of its own.
 */
export const pendingImportProject: { current: ImportedFilm | undefined } = { current: undefined }
