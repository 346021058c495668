/*
 * Mounts the upload listener only while `mayUpload` holds a truthy value, and fetches its code
 * through a dynamic import.
 */
import { mayUpload } from '~/modules/files/services/upload/mayUpload'
import { promptPart } from '~/packages/core/boot/promptPart'
import { useObservable } from '~/shared/editor/observable'
import type { PartProps } from '~/shared/nav/feature'

const RunningUploads = promptPart(() => import('./RunningUploads').then((file) => file.RunningUploads))

export const UploadDock = (props: PartProps) => useObservable(mayUpload) && <RunningUploads {...props} />
