import { useState } from 'react'
import { TagInput } from './TagInput'

export default function TagInputExamples() {
  const [tags, setTags] = useState(['Tableware', 'Spring fair'])
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <TagInput label="Tags" help="Enter ends a tag." value={tags} onChange={setTags} />
      <TagInput label="Tags" disabled value={tags} onChange={setTags} />
    </div>
  )
}
