import { bodyOf } from '~/modules/documents/screen/storedDocument'
import { DocumentReader } from '~/modules/documents/services/DocumentReader'
import { EmbeddedLook } from '~/modules/create/services/embed/EmbeddedLook'
import { paperClass } from '~/modules/documents/services/paperClass'

/** The document of an access, to be read within another site. */
export const EmbeddedDocument = () => (
  <EmbeddedLook read={(project) => bodyOf(project).content}>
    {(content) => (
      <main className="h-dvh overflow-y-auto bg-card md:bg-stage">
        <div className={`bg-white ${paperClass}`}>
          <DocumentReader content={content} />
        </div>
      </main>
    )}
  </EmbeddedLook>
)
