/** The records of the query API. The dashboard API has others of the same names. */
export * from './allocationParts'
export * from './allocations'
export * from './forms'
export * from './orders'
export * from './people'
export * from './siteDiaries'
export * from './things'
export * from './timesheets'
