/** A province with its cities, a city with its districts, or a district. */
export interface Region {
  name: string;
  children: readonly Region[];
}
