import { SearchInput, type SearchInputProps } from '#/components/classic/inputs/SearchInput'
import { Typography } from '#/components/classic/Typography'
import './parts.css'

interface SiteDiarySearchHeaderProps extends Pick<SearchInputProps, 'onTypingStart' | 'defaultSearch'> {
  /** Already translated. */
  title: string
  onSearch: (search: string) => void
}

export const SiteDiarySearchHeader = ({ title, onSearch, ...input }: SiteDiarySearchHeaderProps) => (
  <div className="site-diary-search-header">
    <Typography size="xlarge">{title}</Typography>
    <SearchInput onChange={onSearch} {...input} />
  </div>
)
