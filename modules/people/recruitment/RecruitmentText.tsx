import { renderRecruitmentMarkdown } from './recruitmentMarkdown'

// Each paragraph reads in its own direction, whoever reads it.
const look =
  '[text-align:-webkit-match-parent] wrap-break-word [&_*]:[unicode-bidi:plaintext] [&>*+*]:mt-3 [&_h1]:text-xl [&_h1]:font-semibold [&_h2]:mt-5 [&_h2]:text-lg [&_h2]:font-semibold [&_h3]:font-semibold [&_li+li]:mt-1 [&_strong]:font-semibold [&_ul]:list-disc [&_ul]:ps-5'

/** An ad or a letter as people read it. */
export const RecruitmentText = ({ text }: { text: string }) => (
  <div className={look} dangerouslySetInnerHTML={{ __html: renderRecruitmentMarkdown(text) }} />
)
