import { useState } from 'react'
import { SearchInput } from '../classic/inputs/SearchInput'
import { TextInput, type TextInputProps } from '../classic/inputs/TextInput'
import { Section } from './Section'

function Typed({ value, ...input }: TextInputProps) {
  const [text, setText] = useState(value)
  return <TextInput value={text} onChange={setText} {...input} />
}

export function InputLook() {
  const [search, setSearch] = useState('')
  return (
    <Section title="Older inputs">
      <Typed label="Name" leadIcon="user" placeholder="Jo Sand" />
      <Typed label="Email" value="jo@harbour" errorMessage="Invalid email." />
      <Typed label="Comments" value="Wet ground at gate 2." rows={3} autoExpand helperText="For the office" />
      <Typed label="Address" value="12 Harbour Road" isReadOnly />
      <Typed label="Client" value="Harbour Civil" isDisabled errorMessage="Required." />
      <Typed label="Mobile" value="+61 400 000 000" variant="white" inputMode="tel" />
      <SearchInput onChange={setSearch} onTypingStart={() => setSearch('…')} />
      <p className="caption">Searched for: {search}</p>
    </Section>
  )
}
