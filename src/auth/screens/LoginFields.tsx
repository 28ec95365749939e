/*
 * Builds the fields that the login screens share. The text fields are one private LoginField with
 * different icons, labels and autocomplete hints; the region is a select of its own. None of them
 * keeps state: the value comes in through props, a change goes out through onChange as a string,
 * and the parent has to hand it back.
 */
import { IonIcon, IonInput, IonItem, IonSelect, IonSelectOption } from '@ionic/react'
import { briefcaseOutline, globeOutline, lockClosedOutline, personOutline } from 'ionicons/icons'
import type { ComponentProps } from 'react'
import { t } from '#/foundation/texts/translator'

interface FieldProps {
  value: string
  onChange: (value: string) => void
  disabled?: boolean
}

/**
 * What sets one text field apart from another. LoginField places the icon and the label itself and
 * passes the rest on to IonInput.
 */
type Look = Pick<ComponentProps<typeof IonInput>, 'type' | 'autocomplete'> & { icon: string; label: string }

/** Typed as it is: no capital at the beginning, nothing corrected. */
function LoginField({ value, onChange, disabled, icon, label, ...input }: FieldProps & Look) {
  // The passed attributes are spread first, so the fixed ones after them win. A change without a
  // value goes out as an empty string, so onChange gets no null.
  return (
    <IonItem lines="full">
      <IonIcon slot="start" icon={icon} />
      <IonInput
        {...input}
        label={label}
        labelPlacement="stacked"
        autocapitalize="off"
        autocorrect={false}
        spellcheck={false}
        value={value}
        disabled={disabled}
        onIonInput={(event) => onChange(event.detail.value ?? '')}
      />
    </IonItem>
  )
}

/**
 * isRequired is taken out here because it only adds a star to the label; nothing in the field
 * checks for a value.
 */
export const LoginIdField = ({ isRequired, ...props }: FieldProps & { isRequired?: boolean }) => (
  <LoginField
    {...props}
    icon={briefcaseOutline}
    label={t('login.fields.loginId') + (isRequired ? '*' : '')}
    autocomplete="organization"
  />
)

export const UsernameField = (props: FieldProps) => (
  <LoginField {...props} icon={personOutline} label={t('login.fields.username')} autocomplete="username" />
)

export const PasswordField = (props: FieldProps) => (
  <LoginField
    {...props}
    icon={lockClosedOutline}
    label={t('login.fields.password')}
    type="password"
    autocomplete="current-password"
  />
)

/**
 * The keys are the values that onChange hands out; the texts are translation keys, looked up at
 * each render.
 */
const regions = { aus: 'login.fields.region.au', uk: 'login.fields.region.uk', us: 'login.fields.region.us' }

export function RegionSelect({ value, onChange, disabled, showIcon }: FieldProps & { showIcon?: boolean }) {
  return (
    <IonItem lines="full">
      {showIcon && <IonIcon slot="start" icon={globeOutline} />}
      <IonSelect
        label={t('login.fields.region')}
        labelPlacement="stacked"
        interface="popover"
        value={value}
        disabled={disabled}
        onIonChange={(event) => onChange(String(event.detail.value))}
      >
        {Object.entries(regions).map(([region, label]) => (
          <IonSelectOption key={region} value={region}>
            {t(label)}
          </IonSelectOption>
        ))}
      </IonSelect>
    </IonItem>
  )
}
