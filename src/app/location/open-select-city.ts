import { ModalController } from '@/core/overlays/modal-controller';
import { Closed, InputsOf, openModal } from '@/shared/once/open-modal';

import { CityChoice, CountryChoice } from './city-choice';
import type { SelectCityModal } from './select-city-modal';

/** The role is "select" when somebody has chosen a city. */
export async function openSelectCity(
  modals: ModalController,
  input: InputsOf<SelectCityModal>,
): Promise<Closed<{ countryItem: CountryChoice; cityItem: CityChoice }>> {
  const { SelectCityModal } = await import('./select-city-modal');
  return openModal(modals, SelectCityModal, input);
}
