import { paperClass } from './paperClass'
import { DocumentReader } from './DocumentReader'

/** A document as it was, on its paper. */
export const FormerText = ({ content }: { content: string }) => (
  <div className="max-h-[60dvh] overflow-y-auto rounded-md border bg-card md:bg-stage">
    {/* Beside an editor the sections have its margins. */}
    <div className={`bg-white [&_section]:px-0! ${paperClass}`}>
      <DocumentReader content={content} />
    </div>
  </div>
)
