import { NoAnswer } from '#/offline/queue/outcome'
import { repeatable } from '../clients/ApiClient'
import { mutationClient } from '../clients/GraphQLBatchClient'
import { isUnanswered } from '../queryapi/offline/outcome'

/** The query API's mutations that tie a phone's push token to the signed-in user. */
const mutations = {
  registerDevice: { field: 'registerUserDevice', input: 'RegisterDeviceInput' },
  updateDevice: { field: 'updateUserDevice', input: 'UpdateDeviceInput' },
  deregisterDevice: { field: 'deregisterUserDevice', input: 'DeregisterDeviceInput' },
}

type UserDevice = { userDeviceId: number | string } | null

/** Gives the id under which the server knows the device, or nothing when it refused. Fails when it gives no answer. */
const send =
  <Input extends object>(name: keyof typeof mutations) =>
  async (input: Input, token?: string): Promise<number | string | undefined> => {
    const { field, input: type } = mutations[name]
    const query = `mutation ${name}($input: ${type}!) { Users { ${field}(input: $input) { userDeviceId: user_device_id } } }`
    const answer = await mutationClient.mutation<{ Users: Record<string, UserDevice> }>(
      { query, variables: { input } },
      !token,
      { ...repeatable, token },
    )
    if (isUnanswered(answer)) throw new NoAnswer('The server has not heard of the phone')
    return answer.success ? answer.body.Users[field]?.userDeviceId : undefined
  }

export type PushChannel = 'APNS' | 'FCM'

export const registerDevice = send<{ device_id: string; service: PushChannel }>('registerDevice')
export const updateDevice = send<{ device_id: string; old_device_id: string | null }>('updateDevice')
export const deregisterDevice = send<{ device_id: string }>('deregisterDevice')
