import { FeatureFlags } from '#/state/flags/featureFlags'

/** The older app shell signs its users in at the identity server. */
export const isOauthLoginEnabled = () =>
  FeatureFlags.fusion_auth_login_killswitch.isEnabled() &&
  FeatureFlags.tenant_migrated_to_fusion_auth.isEnabled()

/** The newer login path, with its two machines. With any of the flags off the app takes an older one. */
export const authMachineEnabled = () => isOauthLoginEnabled() && FeatureFlags.auth_state_machine.isEnabled()
