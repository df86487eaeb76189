export interface CityChoice {
  title: string;
  /** The city's code. */
  key: string;
}

export interface CountryChoice {
  title: string;
  calling_code?: string;
  children: CityChoice[];
}

/** The countries and cities that a search shows; a country found by its name shows all its cities. */
export function citiesFor(countries: CountryChoice[], text: string | null | undefined): CountryChoice[] {
  const asked = text?.toLowerCase() ?? '';
  const holds = ({ title }: { title: string }) => title.toLowerCase().includes(asked);
  return countries
    .map((country) => (holds(country) ? country : { ...country, children: country.children.filter(holds) }))
    .filter((country) => holds(country) || country.children.length);
}
