import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { Colleagues } from '~/shared/editor/together/Colleagues'

/** Who else has the document open. */
export function Company() {
  const { together } = useDocumentEditor()
  const shared = useObservable(together.shared)
  return shared && <Colleagues shared={shared} />
}
