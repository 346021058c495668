import { useState } from 'react'
import { SearchField } from './SearchField'

export default function SearchFieldExamples() {
  const [search, setSearch] = useState('nordhem')
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      <SearchField label="Search deals" value={search} onChange={setSearch} />
      <SearchField label="Search templates" size="sm" value="" onChange={setSearch} />
    </div>
  )
}
