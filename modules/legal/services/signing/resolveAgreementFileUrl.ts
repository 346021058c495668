import { resolveStorageKeys } from '~/packages/core/files/signedUrls'

type FileReference = Partial<
  Record<'file_path' | 'bucket' | 'storage_ref' | 'url' | 'file_url', string | null | undefined>
>

/** "bucket/folder/file.pdf", also with "storage://" before it. */
function readStorageRef(text: string): { bucket: string; path: string } | undefined {
  const [, bucket, path] = /^(?:storage:\/\/)?([\w-]+)\/(.+)$/.exec(text) ?? []
  return bucket && path ? { bucket, path } : undefined
}

async function signed(bucket: string, path: string): Promise<string | undefined> {
  try {
    return (await resolveStorageKeys([path], bucket))[path] ?? undefined
  } catch {
    return undefined
  }
}

/** An address under which a stored agreement can be opened now; null where there is none. */
export async function resolveAgreementFileUrl(file: FileReference | null | undefined): Promise<string | null> {
  if (!file) return null
  const { file_path: path, bucket, storage_ref: reference } = file
  const stored = reference ? readStorageRef(reference) : undefined
  const found =
    (path && (await signed(bucket ?? 'agreement-files', path))) ||
    (stored && !reference?.startsWith('http') && (await signed(stored.bucket, stored.path)))
  if (found) return found
  const address = file.url ?? file.file_url
  return typeof address === 'string' && address.startsWith('http') ? address : null
}
