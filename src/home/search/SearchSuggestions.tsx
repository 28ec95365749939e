import { Icon } from '#/components/classic/Icon'
import { t } from '#/foundation/texts/translator'
import { searchKinds } from './searchKinds'

/** What can be searched for, until there is a term. */
export const SearchSuggestions = () => (
  <div className="search-suggestions" data-testid="search-suggestion-placeholder">
    <h2>{t('globalSearch.suggestions')}</h2>
    {searchKinds.map(({ key, icon }) => (
      <div key={key} className="search-suggestion">
        <Icon name={icon} color="hint" />
        {t(`globalSearch.title.${key}`)}
      </div>
    ))}
  </div>
)
