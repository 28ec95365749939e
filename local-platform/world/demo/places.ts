/*
 * Holds the clients of each region with their projects, as plain data that `makeSites` turns into
 * records. The order of entries carries meaning: projects are flattened client by client, and the
 * place in that list decides which demo order a project gets. The third Australian project, the
 * hardstand at the port, thus gets the hardstand pavement order. Moving or inserting a project
 * shifts the orders of all that follow it in its region.
 */
import type { Region } from '../../http'

/**
 * One client with at least one project. The Record type below makes the compiler ask for an entry
 * for each region.
 */
interface DemoClient {
  /**
   * Becomes the name of the client record.
   */
  name: string
  /**
   * The first project of each client is the one that gets the supervisors, so order matters within
   * a client too. Across a region there may be at most eight projects, as many as there are demo
   * orders; Australia uses all eight and the US five.
   */
  projects: {
    /**
     * Shared by the project and its site.
     */
    name: string
    /**
     * Used three times: for the project, as the location of its site and as the first location of
     * its order.
     */
    address: string
    /** Latitude and longitude */
    at: [number, number]
  }[]
}

/** Each region has clients of its own, so that data of the wrong one is seen at once. */
export const places: Record<Region, DemoClient[]> = {
  aus: [
    {
      name: 'Kestrel Water',
      projects: [
        {
          name: 'Teal Creek Bridge Replacement',
          address: '214 Teal Creek Road, Everton Hills QLD 4053',
          at: [-27.3871, 152.9788],
        },
        {
          name: 'Northern Trunk Main, Stage 2',
          address: 'Lot 6 Old Gympie Road, Kallangur QLD 4503',
          at: [-27.2519, 152.9913],
        },
      ],
    },
    {
      name: 'Moorings Port Authority',
      projects: [
        {
          name: 'Berth 9 Hardstand',
          address: 'Gate 3, Osprey Drive, Port of Brisbane QLD 4178',
          at: [-27.3826, 153.1696],
        },
        {
          name: 'Access Road Widening',
          address: '40 Lucinda Drive, Port of Brisbane QLD 4178',
          at: [-27.3894, 153.1585],
        },
      ],
    },
    {
      name: 'Larkfield Developments',
      projects: [
        {
          name: 'Larkfield Estate, Release 4',
          address: '88 Ripley Road, Ripley QLD 4306',
          at: [-27.6747, 152.7802],
        },
        {
          name: 'Wattle Rise Civil Works',
          address: '5 Wattle Rise, Yarrabilba QLD 4207',
          at: [-27.8096, 153.1061],
        },
      ],
    },
    {
      name: 'Greater Southern Rail',
      projects: [
        {
          name: 'Salisbury Station Car Park',
          address: '19 Dollis Street, Salisbury QLD 4107',
          at: [-27.5539, 153.0262],
        },
      ],
    },
    {
      name: 'Brightwater Hospital Trust',
      projects: [
        {
          name: 'Helipad and Services Yard',
          address: '60 Sanctuary Lane, Birtinya QLD 4575',
          at: [-26.7436, 153.1189],
        },
      ],
    },
  ],
  us: [
    {
      name: 'Tualatin Valley Transit',
      projects: [
        {
          name: 'Cedar Hills Busway',
          address: '3205 SW Cedar Hills Blvd, Beaverton, OR 97005',
          at: [45.4955, -122.8103],
        },
        {
          name: 'Merlo Road Depot',
          address: '16130 SW Merlo Rd, Beaverton, OR 97003',
          at: [45.5052, -122.8421],
        },
      ],
    },
    {
      name: 'Fernhill Irrigation District',
      projects: [
        {
          name: 'Fernhill Canal Lining',
          address: '1399 SW Fern Hill Rd, Forest Grove, OR 97116',
          at: [45.5049, -123.0869],
        },
      ],
    },
    {
      name: 'Columbia Reach Logistics',
      projects: [
        {
          name: 'Marine Drive Pavement',
          address: '6400 N Marine Dr, Portland, OR 97203',
          at: [45.6172, -122.7381],
        },
        {
          name: 'Yard 12 Drainage',
          address: '10300 N Lombard St, Portland, OR 97203',
          at: [45.6243, -122.7752],
        },
      ],
    },
  ],
}
