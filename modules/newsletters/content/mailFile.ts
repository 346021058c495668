/*
 * Makes an HTML file of a newsletter, with its file name taken from the given name.
 */
import { withoutSampleMarks } from '~/packages/core/markup/sampleMarks'
import { fileNameOf } from '~/shared/files/fileNameOf'
import type { ProjectFile } from '~/shared/nav/feature'
import { mailDocument } from './mailHtml'
import { forReaders, type KeepPicture } from './mailPictures'
import type { Newsletter } from './newsletter'

/** A newsletter as people take it along. */
export async function mailFile(
  newsletter: Newsletter,
  {
    name,
    language,
    postalAddress,
    keep,
  }: { name: string; language: string; postalAddress?: string; keep?: KeepPicture },
): Promise<ProjectFile> {
  // forReaders is awaited first, as mailDocument works synchronously on its result. Sample marks
  // are taken out last, from the finished document.
  const page = withoutSampleMarks(mailDocument(await forReaders(newsletter, keep), language, postalAddress))
  return { name: `${fileNameOf(name, 'mail')}.html`, file: new Blob([page], { type: 'text/html;charset=utf-8' }) }
}
