/*
 * Looks up people for the dashboard and presents one stored user as three GraphQL types, which
 * share the name and picture resolvers of `person` and differ mainly in their ids.
 */
import { fullName, type TenantUser } from '../../people'
import { connection, type Page } from '../connection'
import { address, fields, type Fields, type TypeSet } from '../context'
import { databaseId, globalId } from '../ids'
import { search } from '../search'

const person: Fields<TenantUser> = {
  fullName: (user) => fullName(user),
  avatarUrl: ({ picture }, _, context) => address(context, picture),
}

const leadingHand = { id: 1, name: 'Leading hand', description: 'Runs a crew', color: '#FA8E2F' }

export const peopleTypes: TypeSet = {
  queries: {
    worker: (_, { id }: { id: string }, { work }) => work.user(databaseId(id, 'WorkerV2')),
    workers: (_, args: Page & { excludeWorkerIds?: number[]; search?: string }, { work }) => {
      const fits = search(args.search)
      // Inactive and excluded users drop out before paging. `filter` gives a new array, so the
      // sort in place below does not reorder the stored users.
      const workers = work
        .users()
        .filter(
          (user) => user.isActive && !args.excludeWorkerIds?.includes(user.userId) && fits(fullName(user)),
        )
      return connection(
        workers.sort((a, b) => fullName(a).localeCompare(fullName(b))),
        args,
      )
    },
  },
  types: {
    User: fields<TenantUser>({ ...person, id: ({ userId }) => globalId('User', userId) }),
    WorkerV2: fields<TenantUser>({
      ...person,
      id: ({ userId }) => globalId('WorkerV2', userId),
      // The plain number stands beside the global `id`; `Worker` below gives that number as its
      // `id`.
      workerId: ({ userId }) => userId,
      contactPhone: ({ phone }) => phone,
      tags: ({ isRoleSupervisor }) => (isRoleSupervisor ? [leadingHand] : []),
    }),
    Worker: fields<TenantUser>({ ...person, id: ({ userId }) => userId }),
  },
}
