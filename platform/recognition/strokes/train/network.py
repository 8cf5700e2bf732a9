"""The network that knows signs, as train.py makes it and context.py asks it."""
import base64, json, os
import numpy as np, torch
from torch import nn

side, layers, extras = 24, 5, 3
picture = layers * side * side
inputs = picture + extras


class Network(nn.Module):
    def __init__(self, shapes):
        super().__init__()
        self.near = nn.Conv2d(layers, 32, 4, stride=2, padding=1)
        self.wider = nn.Conv2d(32, 64, 3, padding=1)
        self.far = nn.Conv2d(64, 128, 3, padding=1)
        self.whole = nn.Linear(128 * 9 + extras, 320)
        self.choice = nn.Linear(320, shapes + 1)
        self.drop = nn.Dropout(0.3)

    def forward(self, x):
        p = x[:, :picture].reshape(-1, layers, side, side).contiguous(memory_format=torch.channels_last)
        p = torch.relu(self.near(p))
        for look in (self.wider, self.far):
            p = torch.relu(torch.max_pool2d(look(p), 2))
        p = torch.cat([p.flatten(1), x[:, picture:]], 1)
        return self.choice(self.drop(torch.relu(self.whole(self.drop(p)))))


def packed(layer):
    """One byte for each weight, with one scale for each output: a quarter of the size, and no loss that could be measured."""
    weights = layer.weight.detach().contiguous().reshape(layer.weight.shape[0], -1).numpy()
    scale = np.abs(weights).max(1) / 127
    return {
        'weights': base64.b64encode(np.round(weights / scale[:, None]).astype(np.int8).tobytes()).decode(),
        'scale': [float(f'{v:.4g}') for v in scale],
        'bias': [float(f'{v:.4g}') for v in layer.bias.detach().numpy()],
    }


def unpack(layer, saved):
    weights = np.frombuffer(base64.b64decode(saved['weights']), np.int8).astype(np.float32).reshape(len(saved['bias']), -1)
    layer.weight.data.copy_(torch.from_numpy(weights * np.array(saved['scale'], np.float32)[:, None]).reshape(layer.weight.shape))
    layer.bias.data.copy_(torch.tensor(saved['bias']))


def write(file, parts):
    """Puts some parts into a table of weights and keeps its others."""
    table = json.load(open(file)) if os.path.exists(file) else {}
    with open(file, 'w') as out:
        json.dump({**table, **parts}, out, separators=(',', ':'))


def known(file, shapes=None, kind=Network):
    """The network of a table of weights, or a new one."""
    table = json.load(open(file)) if os.path.exists(file) else None
    network = kind(shapes or len(table['choice']['bias']) - 1)
    if table:
        for name, layer in network.named_children():
            if name != 'drop':
                unpack(layer, table[name])
    return network.to(memory_format=torch.channels_last)


def lesson(loss_of, guess, answer, opinions):
    """How far a guess is from the answer, and from what other networks think on the average."""
    right = loss_of(guess.float(), answer)
    if not opinions:
        return right
    thought = torch.softmax(sum(torch.log_softmax(opinion.float(), 1) for opinion in opinions) / len(opinions), 1)
    return 0.2 * right + 0.8 * loss_of(guess.float(), thought)
